"""For tools/checks/monkey: what further taps cost, on each button of each window and on everything on the map.

A shaking finger taps twice where the button was. If anything is spent after the second tap, or a line on the map is
gone, the same is played again without that tap: whatever only the second tap has spent or removed is lost. Another
finger taps on and on, six times at an even pace. It may buy more for coins, but may pay with anything dearer only if
its first tap has bought the same.
"""
import collections, concurrent.futures, contextlib, pathlib, re, shutil, tempfile

from playing import CLOSING, NO_WINDOW, Fault, Game, buttons_in, close_windows

SPENT_TWICE, TAPPED_ON = 'spent twice', 'paid by tapping on'
SHAKING, PACES = [0.12, 0.25], [0.45, 0.9]  # seconds between two taps
TAPS_MORE = 5
DEAR = re.compile('currency_(crystals|skip_ticket|hammer|stars)')
TAP_SECONDS, AFTERWARDS = 0.03, 'run 1.5'
PLENTY, TICKETS, CARDS = 10 ** 12, 99, 500
TAPS_IN_A_PLACE = 60
PLACES_IN_A_GAME = 5
NEVER_CLOSED = 'SplashController'
REFUSED = 'refused: tap'
# Buttons that lead out of the game, or end what is being played.
LEFT_ALONE = re.compile(r'ExitButton|NextLevelButton')
# This button keeps selling the same, and players tap it fast on purpose.
MEANT = 'map_upgrade_building'
POPUP = re.compile('Popups')
# Where thumbs rest. A tap there closes many windows or continues in them, and the next one meets whatever lies below.
THUMBS = ['790 300', '777 555', '292 555']
ANY_WINDOW, ANYWHERE = re.compile(f'(?!{NO_WINDOW.pattern})'), re.compile('')
EVENT_MAP = ['scene CaptureTerritoriesEvent', 'run 15', 'skip_guides', 'run 1']

# The commands that lead to a place, and a pattern for the paths of its buttons.
Place = collections.namedtuple('Place', 'road buttons')


def spent(state):
    sums = collections.Counter()
    for reason, amounts in state.get('spending', {}).items():
        if reason != MEANT:
            sums.update(amounts)
    return sums


def is_dear(reason, kind):
    """Whether it costs more than coins. An item's levels don't count: players tap fast through them."""
    return DEAR.search(kind) and not ('star' in kind and reason.endswith('_upgrade'))


def dear_ones(state):
    return collections.Counter({(reason, kind): amount for reason, amounts in state.get('spending', {}).items()
                                for kind, amount in amounts.items() if is_dear(reason, kind)})


def paid_by_tapping_on(before, once, after):
    """What further taps have cost, except for more of what the first one bought: that costs the same each time."""
    first, more = dear_ones(once) - dear_ones(before), dear_ones(after) - dear_ones(once)
    return {what: amount for what, amount in more.items() if not first[what] or amount % first[what]}


def lines_on(state):
    return collections.Counter(str(line) for line in state.get('connections', []))


def lost_between(once, twice):
    """What the second tap has spent, and which lines it has removed."""
    return (spent(twice) - spent(once)) + (lines_on(once) - lines_on(twice))


def riches(state):
    """Enough of everything to pay for all buttons."""
    currencies = [kind for kind in state['purse'] if 'currency' in kind or 'crystal' in kind]
    return [*((kind, TICKETS if kind.endswith('ticket') else PLENTY) for kind in currencies),
            *((card, CARDS) for card in state['inventory'])]


def paths_in(game):
    return [path for path, _ in buttons_in(game.do('try buttons'))]


def questions_for(path):
    """The times between taps that are tried on this button, once for each kind of button."""
    return PACES if path in THUMBS else SHAKING + PACES


def kind_of(path):
    return re.sub(r'\d+', '', path)


class SecondTaps:
    """Tries further taps on one map of a save, to which the commands of `road` lead."""

    def __init__(self, options, save, folder, road=()):
        self.options, self.save, self.road = options, pathlib.Path(folder), road
        self.asked = collections.Counter()
        shutil.copytree(save, self.save, dirs_exist_ok=True)
        with self.start(self.save) as game:
            game.do(*(f'try grant {kind} {amount}' for kind, amount in riches(game.state)), 'run 3')
            close_windows(game)
            windows = sorted(set(game.do('windows').split()) - {NEVER_CLOSED})
            hexes = {(building['kind'], building['isOpen']): building['hex'] for building in game.state['buildings']}
            game.do('background')
        hexes = [f'{place["q"]} {place["r"]}' for place in hexes.values()]
        places = [Place([], ANYWHERE),
                  *(Place([f'window {window}', 'run 1'], ANY_WINDOW) for window in windows),
                  *(Place([f'look {place}', f'tap hex {place}', 'run 1'], POPUP) for place in hexes)]
        self.rounds = [places[first:first + PLACES_IN_A_GAME] for first in range(0, len(places), PLACES_IN_A_GAME)]

    @contextlib.contextmanager
    def start(self, folder):
        with Game(self.options, folder) as game:
            game.reach_map()
            game.do('run 3', *self.road)
            close_windows(game)
            yield game
            game.kill()

    @contextlib.contextmanager
    def play(self):
        with tempfile.TemporaryDirectory() as folder:
            shutil.copytree(self.save, folder, dirs_exist_ok=True)
            with self.start(folder) as game:
                yield game

    def ask(self, places):
        """Tries these places and wherever their buttons lead; prints what was lost, and counts it."""
        figures, places = collections.Counter(), list(places)
        try:
            with self.play() as game:
                start = len(game.script)
                for place in places:
                    self.ask_at(place, places, game, start, figures)
        except Fault as fault:
            figures[fault.args[0]] += 1
            print(f'{fault.args[0]}: {fault.args[1][:300]}, after {places}', flush=True)
        return figures

    def ask_at(self, place, places, game, start, figures):
        for _ in range(TAPS_IN_A_PLACE):
            close_windows(game)
            game.do(*(f'try {line}' for line in place.road))
            questions = self.open_questions(game, place)
            if not questions:
                break
            kind, path = min(questions.items(), key=lambda question: bool(CLOSING.search(question[1])))  # closing last
            between = questions_for(path)[self.asked[kind]]
            self.asked[kind] += 1
            if between in PACES:
                if loss := self.paid_by_tapping_on(path, between, game):
                    figures[TAPPED_ON] += 1
                    print(f'{TAPPED_ON}: taps on {path}, {between} s apart, have cost {loss}', flush=True)
                continue
            if loss := self.lost_by(path, between, game, start):
                figures[SPENT_TWICE] += 1
                print(f'{SPENT_TWICE}: a second tap on {path} has cost {dict(loss)}', flush=True)
            there = Place([*place.road, f'tap {path}', 'run 1'], place.buttons)
            if self.open_questions(game, there).keys() - questions.keys():
                places.append(there)

    def open_questions(self, game, place):
        """Where there is still something to try: a path for each kind of button."""
        paths = [path for path in paths_in(game) if place.buttons.match(path) and not LEFT_ALONE.search(path)]
        kinds = {kind_of(path): path for path in reversed(paths)}
        if windows := game.state.get('windows'):
            kinds |= {f'{windows[-1]}, thumb {number}': point for number, point in enumerate(THUMBS)}
        return {kind: path for kind, path in kinds.items() if self.asked[kind] < len(questions_for(path))}

    def paid_by_tapping_on(self, path, between, game):
        game.do('run 5')  # soon after a purchase, buying more of the same is allowed
        before = game.state
        if REFUSED in game.do(f'try tap {path}', f'run {between - TAP_SECONDS}'):
            return None
        once = game.state
        game.do(*['try tap_again', f'run {between - TAP_SECONDS}'] * TAPS_MORE)
        return paid_by_tapping_on(before, once, game.state)

    def lost_by(self, path, between, game, start):
        if REFUSED in game.do(f'try tap {path}', f'run {between - TAP_SECONDS}'):
            return None  # it has gone meanwhile, and the finger is still where it was before
        once = game.state
        game.do('try tap_again', AFTERWARDS)
        twice = game.state
        if not lost_between(once, twice):
            return None
        with self.play() as other:
            for line in game.script[start:-2]:
                if line != 'try buttons':
                    other.do(line)
            other.do(AFTERWARDS)
            return lost_between(other.state, twice)


def ask_all(options, late_saves):
    """Tries both maps, on saves that together have all events running."""
    figures = collections.Counter()
    for event, road in (('sea', []), ('territories', []), ('territories', EVENT_MAP)):
        with tempfile.TemporaryDirectory() as folder, concurrent.futures.ThreadPoolExecutor(options.jobs) as pool:
            taps = SecondTaps(options, late_saves[event], folder, road)
            for counts in pool.map(taps.ask, taps.rounds):
                figures.update(counts)
            figures['places tapped on'] += len(taps.asked)
    return figures
