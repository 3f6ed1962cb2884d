"""For tools/checks/month: compares what the screen promises with what the player gets."""
import collections, re

NODE = re.compile(r'( *)([^:]*)(?:: (.*))?')
NUMBER = re.compile(r'(\d+(?:\.(\d+))?)([KMBT]?)')
THOUSANDS = {'': 1, 'K': 10 ** 3, 'M': 10 ** 6, 'B': 10 ** 9, 'T': 10 ** 12}
GIVING = re.compile(r'Claim|Collect|Free|Finish|Milestone|Chest|Complete|Start|Reward|Buy')
ALL_THAT_GLOWS = re.compile(r'CollectAll\[0\]$|/DailyRewards\[0\]/Claim\[0\]$')
AMOUNTS = [re.compile(r'/Amount\[0\]$'), re.compile(r'/RewardAmount\[0\]$'),
           re.compile(r'/(Coin|Star)Reward\[0\]/.*(Count|Additional)\[0\]$')]
TIMES = re.compile(r' x(\d+(?:\.\d+)?)')
BUBBLE = re.compile(r'/Rewards\[0\]/Body\[0\]/Reward\[\d+\]/Amount\[0\]$')
CARD_WINDOW = re.compile(r'\w*RewardWindow\[0\]/')
CARD = re.compile(r'RewardWindow\[0\]/.*/Rewards\[0\]/Content\[0\]/(\w+)\[0\]/.*/Count\[0\]$')
CHESTS, BOUGHT_FOR_AN_UPGRADE = 'chests', 'gems'
# These come in all the time, or from a chest, which shows them one by one.
BY_THE_WAY = re.compile(r'city|map_coin|quest|tutorial|chest_')


def is_card(kind):
    """Whether a window shows it as a card: currencies may just fly to counters, advisors have their own windows."""
    return kind.startswith('item_')


class Span(collections.namedtuple('Span', 'least most')):
    """The sums that texts like x250 and 12.3K can stand for: the latter is rounded down."""
    @staticmethod
    def of(texts):
        least = most = 0
        for number, decimals, unit in (NUMBER.search(text).groups() for text in texts):
            least += round(float(number) * THOUSANDS[unit])
            most += round(float(number) * THOUSANDS[unit]) + max(THOUSANDS[unit] // 10 ** len(decimals or ''), 1) - 1
        return Span(least, most)

    def __mul__(self, factor):
        return Span(int(self.least * factor), int((self.most + 1) * factor))

    def __contains__(self, amount):
        return self.least <= amount <= self.most


class Screen:
    """The texts of all nodes by their paths; nodes without a text have an empty one."""
    def __init__(self, tree):
        path, counts, self.texts = [], [collections.Counter()], {}
        for line in tree.splitlines():
            indent, name, text = NODE.fullmatch(line).groups()
            depth = len(indent) // 2
            del path[depth:], counts[depth + 1:]
            path.append(f'{name}[{counts[depth][name]}]')
            counts[depth][name] += 1
            counts.append(collections.Counter())
            self.texts['/'.join(path)] = text or ''

    def numbers(self, name, part=''):
        return {path: text for path, text in self.texts.items() if part in path and name.search(path) and
                NUMBER.search(text)}

    def promise_of(self, button, buttons):
        """The amounts nearest to a button, unless other buttons share them."""
        parts = button.path.split('/')
        for end in range(len(parts), 0, -1):
            part = '/'.join(parts[:end]) + '/'
            found = next(filter(None, (self.numbers(name, part) for name in AMOUNTS)), None)
            if not found:
                continue
            if ALL_THAT_GLOWS.search(button.path):
                glows = {path.rpartition('/')[0] for path in self.texts if path.endswith('/Glow[0]')}
                return Span.of(text for path, text in found.items() if path.rpartition('/')[0] in glows)
            if 'OfflineEarningWindow' in part:
                times = TIMES.search(button.text)
                return Span.of(found.values()) * float(times[1] if times else 1)
            is_shared = any(other != button and part in other.path and GIVING.search(other.path.rpartition('/')[2])
                            for other in buttons)
            if is_shared:
                return None
            promise = Span.of(found.values())
            # A mine works on between two looks at its store.
            return promise._replace(most=promise.most + 1) if 'Mine' in part else promise
        return None

    def tells(self, amount):
        return any(amount in Span.of([number[0]]) for text in self.texts.values() for number in NUMBER.finditer(text))

    def rows(self, name):
        return sum(path.rpartition('/')[2].startswith(name + '[') for path in self.texts)

    def bubble(self):
        """What the bubble of a chest shows that can't be taken yet."""
        amounts = self.numbers(BUBBLE)
        return Span.of(amounts.values()) if amounts else None

    def cards(self):
        return {CARD.search(path)[1]: text for path, text in self.numbers(CARD).items()}


class Book:
    """Sums by reason and kind, which only grow."""
    def __init__(self):
        self.known = collections.Counter()

    def more(self, sums):
        """What is new since the last time."""
        before, self.known = self.known, collections.Counter(
            {(reason, kind): amount for reason, amounts in sums.items() for kind, amount in amounts.items()})
        return self.known - before


class Gains:
    """Everything that comes in, according to the game's own books."""
    def __init__(self):
        self.income, self.chests = Book(), Book()
        self.new = collections.Counter()
        self.forget()

    def restart(self):
        """The game forgets what came in, but not how many chests were opened."""
        self.income = Book()

    def note(self, state):
        if 'openedChests' not in state:
            return  # between two maps
        more = self.income.more(state['income']) + self.chests.more({CHESTS: state['openedChests']})
        self.new.update(more)
        for (source, kind), amount in more.items():
            self.unseen[kind] += amount if source != BOUGHT_FOR_AN_UPGRADE else 0

    def take(self):
        """What is new since the last time."""
        new, self.new = self.new, collections.Counter()
        return new

    def begin(self, button):
        """Call this before a tap. Any tap except on a reward window begins a new series of such windows."""
        self.take()
        if not CARD_WINDOW.match(button.path):
            self.shown.clear()

    def forget(self):
        """Call this once the screen is free."""
        self.unseen, self.shown = collections.Counter(), collections.Counter()

    def compare(self, cards):
        """Compares the cards in a reward window with what came in and wasn't shown yet. Returns those that differ."""
        wrong = {}
        for kind, text in cards.items():
            amount = Span.of([text])
            if text.startswith('+'):
                continue  # cards of an item at its last level become something else
            total = self.shown[kind] + self.unseen[kind]
            if total in amount or (total > amount.least and not is_card(kind)):  # a window that grows, or sums up
                self.shown[kind], self.unseen[kind] = amount.least, max(total - amount.most, 0)
            elif self.unseen[kind] >= amount.least:  # the next window has the rest
                self.shown[kind] += amount.least
                self.unseen[kind] -= amount.least
            elif self.shown[kind] not in amount:
                wrong[kind] = f'{text}, not {self.unseen[kind]}'
        return wrong

    def forget_new(self, source):
        """No window has to show what the source has brought since the last `take`."""
        for (reason, kind), amount in self.new.items():
            self.unseen[kind] -= amount if reason == source else 0

    def left_unseen(self):
        return {kind: amount for kind, amount in self.unseen.items() if amount and is_card(kind)}


def is_told(source, kind):
    """Whether the window with the button shows it. Cards are shown afterwards."""
    return source != CHESTS and not BY_THE_WAY.match(source) and not is_card(kind) and not kind.startswith('advisor_')


def sum_of(gains):
    """How much was given at once, with each chest as one."""
    return sum(amount for (source, _), amount in gains.items() if not BY_THE_WAY.match(source))


def is_kept(promise, gains):
    sources = {source for source, _ in gains}
    own = {source: sum_of({gain: amount for gain, amount in gains.items() if gain[0] == source}) for source in sources}
    # Loot may come from the place that sold the chest, and a second tap may take the next goal of the same kind.
    are_goals = len({re.sub(r'_\d+$', '', source) for source in sources}) == 1
    return sum_of(gains) in promise or own.get(CHESTS, -1) in promise or are_goals and any(
        amount in promise for amount in own.values())
