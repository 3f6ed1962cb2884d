"""For spoil_saves: moments in which something outside the game is wrong, and then right again at a later start."""
import argparse, collections, contextlib, http.server, json, os, pathlib, re, shutil, tempfile, threading

from playing import DATABASE, ROOT, Fault, Game, find_document

A_DAY = 86400
A_YEAR = 365 * A_DAY

# For each event: its part of the state, and the values there that only grow.
EVENT_PROGRESS = {'CT': ('capture', 'progress', 'stage'), 'LostTreasures': ('treasures', 'stage', 'openStones'),
                  'Leaderboard': ('leaderboard', 'number', 'points'), 'SecretsOfTheSea': ('secrets', 'number')}

# `happen(options, folder)` plays through the trouble and ends it. It may return what the player would have without it.
Moment = collections.namedtuple('Moment', 'name sound happen')


def belongings(state, days=0):
    """What a bad moment must not cost, as numbers that only grow. Events that end within `days` don't count."""
    owned = {key: state[key] for key in ('sector', 'openHexes', 'coins', 'crystals', 'collectedQuests')}
    owned |= {'lines': len(state['connections']), 'finishedGoals': state['goals']['finished']}
    owned |= {f'chests.{kind}': count for kind, count in state['openedChests'].items()}
    owned |= {f'item.{name}': item['level'] for name, item in state['inventory'].items()}
    owned |= {f'hub.{name}': place['level'] for name, place in state['hub'].items() if isinstance(place, dict)}
    running = {name for name, event in state['events'].items()
               if event['state'] == 'running' and event['endTime'] > state['clock'] + days * A_DAY}
    owned |= {f'event.{name}': 1 for name in running}
    owned |= {f'pass.{key}': state['pass'][key] for key in ('number', 'progress', 'silver', 'gold') if 'BP' in running}
    owned |= {f'{event}.{key}': state[part][key]
              for event, (part, *keys) in EVENT_PROGRESS.items() if event in running for key in keys}
    if 'SecretsOfTheSea' in running:  # missions that were ready may have been paid
        owned['missions'] = state['secrets']['claimed'] + sum(map(share_done, state['secrets']['running']))
    owned |= {f'weekly.{quest["type"]}': min(quest['progress'], quest['target'])
              for quest in state['daily']['weekly']['running']}
    return owned | {f'finished.{state["level"]}': 1}


def tell_lost(had, now):
    return ', '.join(f'{name} {had[name]} -> {now.get(name)}' for name in had if now.get(name, 0) < had[name])


def share_done(quest):
    return min(quest['progress'] / quest['target'], 1)


def start_in_trouble(options, folder):
    """Starts the game, which may show the map or ask to try again."""
    with Game(options, folder) as game:
        game.do('run 8', 'run 11')


def out_of_reach(name):
    def happen(options, folder):
        file, away = folder / name, folder / 'away'
        file.rename(away)
        file.symlink_to(file)  # nobody can open it, whatever their rights
        start_in_trouble(options, folder)
        if file.is_symlink():
            away.replace(file)
    return happen


def replaced(put):
    """Deletes or replaces the store while the game is running."""
    def happen(options, folder):
        with Game(options, folder) as game:
            game.reach_map()
            put(folder / DATABASE)
            game.do('run 11')
    return happen


def put_another(file):
    other = file.with_name('other')
    shutil.copy(file, other)
    other.write_bytes(other.read_bytes()[:8192])
    other.replace(file)


def clock_off(seconds):
    def happen(options, folder):
        with Game(options, folder) as game:
            game.reach_map()
            game.do('quit', f'clock {seconds}', 'restart', 'run 12')
            game.do('quit', f'clock {1.1 * A_DAY}', 'restart', 'run 12')  # nobody has noticed yet
            game.do('quit', f'clock {-seconds - 1.1 * A_DAY}', 'restart')
            game.reach_map()
            now = float((folder / 'clock-of-scripts').read_text())
            waits = [event.get('startTime', 0) - now for event in game.state['events'].values()]
            waits += [place.get('secondsLeft', 0) for place in game.state['hub'].values() if isinstance(place, dict)]
            if max(waits) > max(abs(seconds) / 4, 10 * A_DAY):
                raise Fault('lost for good', f'something waits for {max(waits):.0f} seconds')
    return happen


def ahead_for_one_start(days, pauses):
    """The clock is ahead for one start. In the days after it, the player must have what they would have otherwise."""
    def play(options, folder, trouble):
        owned = []
        with Game(options, folder) as game:
            game.reach_map()
            for wait in [*pauses, *trouble, 1, 1]:
                game.do('quit', f'clock {wait * A_DAY}', 'restart')
                game.reach_map()
                game.do('run 5')
                owned.append(belongings(game.state))
        return owned

    def happen(options, folder):
        with tempfile.TemporaryDirectory() as other:
            *_, before, one, two, three = play(options, shutil.copytree(folder, other, dirs_exist_ok=True), [0])
        # Later gains don't count, since they may have come while the clock was ahead.
        kept = [{name: min(count, before.get(name, 0)) for name, count in later.items()} for later in (one, two, three)]
        for day, (had, now) in enumerate(zip(kept, play(options, folder, [days, -days])[-3:])):
            if lost := tell_lost(had, now):
                raise Fault('lost for good', f'{day} days later: {lost}')
        return had
    return happen


@contextlib.contextmanager
def copied(options, document, change):
    """The options for a copy of the game, in which a file of its content is changed."""
    with tempfile.TemporaryDirectory() as copy:
        shutil.copytree(ROOT / 'assets', f'{copy}/assets')
        file = pathlib.Path(copy, document)
        file.write_bytes(change(file.read_bytes()))
        yield argparse.Namespace(**{**vars(options), 'game': shutil.copy(options.game, copy)})


def spoiled(document):
    def happen(options, folder):
        with copied(options, document, lambda text: text[:len(text) // 2]) as broken:
            start_in_trouble(broken, folder)
    return happen


def tuned(settings):
    """A publisher changes these settings, and puts them back."""
    def happen(options, folder):
        own = folder / 'KwoWrapperGameConfig.json'
        own.write_text(json.dumps({'game_settings': settings}))
        start_in_trouble(options, folder)
        own.unlink()
    return happen


def turned_switches():
    header = (ROOT / 'src/services/wrapper/KwoWrapperGameConfig.h').read_text()
    built_in = re.findall(r'int32_t ((?:is|are)[A-Z]\w+|\w+Enabled?) = ([01]);', header)
    shipped = json.loads((ROOT / 'assets/Settings/GameConfig.json').read_text())
    return {name: 1 - shipped.get(name, int(value)) for name, value in built_in}


def half_as_long(value):
    """The document with only the first half of each list. Lists within lists stay whole."""
    if isinstance(value, dict):
        return {key: half_as_long(inner) for key, inner in value.items()}
    return value[:(len(value) + 1) // 2] if isinstance(value, list) else value


class Publisher(http.server.BaseHTTPRequestHandler):
    def do_GET(self):
        answer = b'{"runtime": {"segment": 7}, "game_settings": {"boosterMaxCount": 9}}'
        self.send_response(200)
        self.send_header('Content-Length', str(len(answer)))
        self.end_headers()
        self.wfile.write(answer)

    def log_message(self, *_):
        pass


def lose_network(options, folder):
    """What a publisher has tuned must stay in force while the server can't be reached."""
    service = http.server.ThreadingHTTPServer(('127.0.0.1', 0), Publisher)
    threading.Thread(target=service.serve_forever, daemon=True).start()

    def name_service(text):
        return json.dumps({**json.loads(text), 'configurationService': f'http://127.0.0.1:{service.server_port}/'}).encode()
    with copied(options, 'assets/Settings/Publisher.json', name_service) as published:
        versions = []
        for _ in range(2):
            with Game(published, folder) as game:
                game.reach_map()
                versions.append(game.state['config'])
            service.shutdown()
            service.server_close()
        if versions[0] != versions[1] or not versions[0].endswith('.7'):
            raise Fault('lost for good', f'the configuration was {versions[0]} and is {versions[1]}')


def all_moments(sounds, dice):
    """All moments. Spoiled files come last, since --cases keeps only the first."""
    sound = sounds[0]
    documents = [find_document(file.stem) for file in sorted((ROOT / 'assets/Config').glob('*.json'))]
    files = [*documents, *sorted((ROOT / 'assets/Settings').glob('*.json')),
             ROOT / 'assets/Gamedesign/Levels' / f'{sound.state["level"]}.json']
    happenings = {'the store is out of reach': out_of_reach(DATABASE),
                  'the preferences are out of reach': out_of_reach('preferences.json'),
                  'the store is deleted in play': replaced(os.remove),
                  'the store is replaced in play': replaced(put_another),
                  'the clock is a year ahead': clock_off(A_YEAR), 'the clock is a year back': clock_off(-A_YEAR),
                  'the documents are tuned into nonsense': tuned({file.stem: '{' for file in documents}),
                  'the network is lost': lose_network}
    days = dice.choice([3, 10, 60])
    absences = [Moment(f'the clock is {days} days ahead, save {number}', other, clock_off(days * A_DAY))
                for number, other in enumerate(sounds, 1)]
    pauses = dice.choice([[4], [2, 2, 2], [3, 30]])
    absences.append(Moment(f'after pauses of {pauses} days the clock is {days} days ahead', dice.choice(sounds),
                           ahead_for_one_start(days, pauses)))
    dice.shuffle(files)
    put_back = {'all switches are turned': tuned(turned_switches())}
    put_back |= {f'{file.stem} is half as long': tuned({file.stem: half_as_long(json.loads(file.read_text()))})
                 for file in documents}
    absences += [Moment(name, sounds[-1], happen) for name, happen in put_back.items()]
    happenings |= {f'{file.name} is spoiled': spoiled(file.relative_to(ROOT)) for file in files}
    return absences + [Moment(name, sound, happen) for name, happen in happenings.items()]
