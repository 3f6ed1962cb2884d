"""For tools/checks/month: the player's month as a table, with a row for each day, and at the end what was missed."""
import collections, math, re, statistics

from promises import Book

MAIN_MAP, EVENT_MAP = 'Gameplay', 'CaptureTerritoriesEvent'
COIN, CRYSTAL = 'currency_coins', 'currency_crystals'
STORE, LAUNCH = 'Store', 'continent_complete'  # uses of money; all packs share the first
POINTS = 'quest_coin'  # nobody spends them
RANKED = {'Leaderboard', 'CT'}  # their places are settled when they end
WEEK = 7
LONGEST_WAITS = 10
DAYS_TOLD = 5
FIRST_ISLANDS, MOST_WAITING, MOST_WAITING_LATER = 10, 4, 8  # the last two in minutes
STEPS_OF_TRADE = 1000
MINUTES_OF_INCOME = 5  # averaged for a launch, when the rocket takes the best goods and cities earn little
LEAST_SPENT = 0.5  # of what was earned
# For each event: its part of the state, the name of the run's number there, and how far the player is in it.
RESULTS = {'Leaderboard': ('leaderboard', 'number', lambda board: f'place {board["reward"] or board["rank"]}'),
           'CT': ('capture', 'number', lambda run: f'place {run["place"]}'),
           'BP': ('pass', 'number', lambda run: f'{run["progress"]} points'),
           'LostTreasures': ('treasures', 'pass',
                             lambda run: f'stage {run.get("stage", 0) + 1}, {run.get("openStones", 0)} stones'),
           'SecretsOfTheSea': ('secrets', 'number', lambda run: f'{run["claimed"] + len(run["ready"])} missions')}


def short(amount):
    """12345 as 12.35K."""
    thousands = min(int(math.log10(max(abs(amount), 1)) / 3), 4)
    return f'{amount / 1000 ** thousands:.4g}' + ' KMBT'[thousands].strip()


def things_in(state):
    """What can be new to a player."""
    yield from (building['kind'] for building in state['buildings'] if building['isOpen'])
    yield from (name for name, event in state['events'].items() if event['state'] == 'running')
    yield from (name for name in ('trains', 'boats') if state.get(name))
    yield from (name for name in ('raids', 'damaged') if state.get('enemies', {}).get(name))
    yield from ['daily gifts'] * state['daily']['active']
    if state['hub']['open']:
        yield from (name for name, place in state['hub'].items() if isinstance(place, dict) and not place['locked'])
        yield f'academy {state["hub"]["Academy"]["level"]}'
        yield from (name for name in state['advisors'] if name.endswith('_ministry'))


def tasks_in(state):
    """Missions and quests with what they ask for, and whether that is done."""
    lists = {'mission': state['secrets'], 'daily quest': state['daily'].get('quests', {}),
             'weekly quest': state['daily'].get('weekly', {})}
    for kind, tasks in lists.items():
        for task in tasks.get('running', []):
            yield f'{kind} {task["type"]} {short(task["target"])}', task['progress'] >= task['target']


def progress_of(state):
    levels = sum(building['level'] for building in state['buildings'])
    return (state['level'], state['openHexes'], state['sector'], levels, state['goals']['finished'],
            len(state['upgrades']['bought']), state['collectedQuests'])


def purse(amounts):
    """Amounts by kind, with all cards as one kind."""
    kinds = collections.Counter()
    for (_, kind), amount in amounts.items():
        if not kind.endswith(POINTS):
            kinds['cards' if kind.startswith(('item_', 'advisor_')) else kind.replace('currency_', '')] += amount
    return kinds


class LandRush:
    """A run of the event, with a column for each visit: the figures at its start and at its end."""
    ROWS = {'stage': lambda run: run['stage'], 'place': lambda run: run['place'],
            'own land': lambda run: run['land']['Player'], 'land left': lambda run: run['landLeft'],
            'income': lambda run: short(run['gpm'])}

    def __init__(self):
        self.visits = [[]]

    def begin_visit(self):
        self.visits.append([])

    def note(self, run):
        self.visits[-1] = [*self.visits[-1][:1], run]

    def rows(self):
        visits = list(filter(None, self.visits))
        for name, tell in self.ROWS.items():
            yield f'{name:9}' + ''.join(f'{f"{tell(visit[0])} > {tell(visit[-1])}":>17}' for visit in visits)


class Day:
    def __init__(self):
        self.minutes = collections.Counter()  # by island
        self.new, self.results, self.launches, self.land_rush = [], [], [], []
        self.hexes = []  # that the coins of each goal were worth
        self.earned, self.spent, self.crystals = (collections.Counter() for _ in range(3))  # crystals by use


class MonthTable:
    """Prints the table. Each line begins with the player's name, since several play side by side."""
    def __init__(self, player):
        self.player, self.day, self.days = player, Day(), []
        self.known, self.tasks, self.runs = set(), {}, {}
        self.waited, self.waits = 0, collections.Counter()  # seconds on the map without any progress
        self.price = 0  # of the next hex
        self.island, self.coins, self.gpm = None, 0, 0  # where the player is, and what is there
        self.trade = collections.deque(maxlen=STEPS_OF_TRADE)  # seconds, and what the cities earned in them
        self.land_rush = LandRush()
        self.begin_visit()

    def begin_visit(self):
        """Call this whenever the game is started again."""
        self.before, self.has_left = None, False
        self.land_rush.begin_visit()
        self.earned, self.spent, self.bought = Book(), Book(), Book()

    def tell(self, *words):
        print(' '.join(map(str, (self.player, *words))), flush=True)

    def note(self, state):
        """Call this after each command."""
        if state.get('scene') == EVENT_MAP and 'landLeft' in state.get('capture', {}):
            self.land_rush.note(state['capture'])
        if not {'level', 'events'} <= state.keys():
            self.has_left = True
            return  # between two maps
        earned, spent = self.earned.more(state['income']), self.spent.more(state['spending'])
        self.day.earned += purse(earned)
        self.day.spent += purse(spent)
        if spent[LAUNCH, COIN]:
            self.trade.clear()  # the income ends with it, the flight comes later
        self.note_crystals(spent, self.bought.more(state['bought']))
        trade = self.coins_of_cities(state, earned, spent)
        self.day.earned['coins'] += trade
        if not self.has_left:
            self.note_trade(state, trade)
        self.has_left = False
        if state['scene'] == MAIN_MAP:
            self.note_island(state, earned)
        self.note_events(state)
        self.tasks |= {task: is_done or self.tasks.get(task, False) for task, is_done in tasks_in(state)}
        self.before = state

    def note_crystals(self, spent, bought):
        self.day.crystals.update({re.sub('mapwright_(offer_)?', '', use): amount
                                  for (use, kind), amount in (spent + bought).items()
                                  if kind == CRYSTAL and use != STORE})

    def coins_of_cities(self, state, earned, spent):
        """The game doesn't report these coins, so they are whatever else has changed."""
        if not self.before or self.before['level'] != state['level']:
            return 0
        return max(state['purse'].get(COIN, 0) - self.before['purse'].get(COIN, 0) +
                   sum(sign * amount for sign, book in ((1, spent), (-1, earned))
                       for (_, kind), amount in book.items() if kind == COIN), 0)

    def note_trade(self, state, coins):
        """Starts over after a boost: the game's own measurement leaves it out, and has changed meanwhile."""
        states = [self.before, state]
        if not self.before or any(at['scene'] != MAIN_MAP for at in states):
            return
        if any(any(at['boosters'].values()) for at in states):
            return self.trade.clear()
        self.trade.append((state['clock'] - self.before['clock'], coins))

    def real_income(self, wanted):
        """Coins per minute in the last so many seconds of trade on this island; None before there were as many."""
        missing, coins = wanted, 0
        for length, earned in reversed(self.trade):
            if length >= missing:
                return (coins + earned * missing / length) / wanted * 60
            missing, coins = missing - length, coins + earned

    def note_island(self, state, earned):
        new = [thing for thing in things_in(state) if thing not in self.known]
        self.day.new += dict.fromkeys(new)
        self.known.update(new)
        if coins := earned['goal_complete', COIN]:
            self.day.hexes.append(coins / (self.price or coins))
        self.price = state['hexPrice'] or self.price
        self.note_launch(state)
        if not self.before or self.before['scene'] != MAIN_MAP:
            return
        seconds, island = state['clock'] - self.before['clock'], self.before['level']
        self.day.minutes[island] += seconds / 60
        if state['gpm']:  # a launch takes the income first, and then the coins
            self.coins = state['coins']
            self.gpm += (state['gpm'] - self.gpm) * min(seconds / 60 / MINUTES_OF_INCOME, 1)
        if not self.before['windows']:
            self.waited += seconds
        self.waits[island] = max(self.waits[island], self.waited)
        if progress_of(state) != progress_of(self.before):
            self.waited = 0

    def note_launch(self, state):
        """Notes a launch once the island has changed, since the game may have been closed during the flight."""
        if self.island and self.island != state['level']:
            self.day.launches.append((self.island, self.coins, self.gpm))
            self.gpm = 0
            self.trade.clear()
        self.island = state['level']

    def note_events(self, state):
        for event, (part, number, tell) in RESULTS.items():
            run = state.get(part)
            if state['events'].get(event, {}).get('state') == 'running':
                self.runs[event] = run[number], tell(run)
            elif event in self.runs:
                known, result = self.runs.pop(event)
                is_settled = event in RANKED and run and run[number] == known
                self.day.results.append((event, tell(run) if is_settled else result))
                if event == 'CT':
                    self.day.land_rush += self.land_rush.rows()
                    self.land_rush = LandRush()

    def end_day(self):
        day, self.day = self.day, Day()
        self.days.append(day)
        if len(self.days) == 1:
            self.tell('day  islands with minutes                  goals  hexes each  new')
        islands = ', '.join(f'{island} {minutes:.0f}' for island, minutes in day.minutes.items())
        worth = statistics.median(day.hexes or [0])
        self.tell(f'{len(self.days):3}  {islands:38} {len(day.hexes):4}  {worth:10.2f}  ', ', '.join(day.new))
        for name, amounts in ('earned', day.earned), ('spent', day.spent):
            self.tell(f'       {name:7}', ', '.join(f'{kind} {short(total)}' for kind, total in amounts.most_common()))
        if day.crystals:
            self.tell('       crystals for', ', '.join(f'{use} {amount}' for use, amount in day.crystals.most_common()))
        for island, coins, income in day.launches:
            minutes = coins / max(income, 1)
            self.tell(f'       {island} left with {short(coins)} coins, the income of {minutes:.1f} minutes')
        if day.results:
            self.tell('       ended  ', '; '.join(map(' '.join, day.results)))
        for row in day.land_rush:
            self.tell('      ', row)

    def summary(self):
        self.tell('currency                 earned    spent  share')
        earned, spent = (sum((getattr(day, name) for day in self.days), collections.Counter())
                         for name in ('earned', 'spent'))
        for kind, amount in earned.most_common():
            share = spent[kind] / amount
            self.tell(f'{kind:22} {short(amount):>8} {short(spent[kind]):>8} {share:6.0%}',
                      'too little' if share < LEAST_SPENT else '')
        worths = [hexes for day in self.days for hexes in day.hexes]
        self.tell(f'coins of a goal in the median: {statistics.median(worths or [0]):.2f} hexes')
        self.tell('crystals went for:', ', '.join(self.uses_of_crystals()) or 'nothing')
        self.tell('islands done:', sum(len(day.launches) for day in self.days))
        for event in sorted(RANKED):
            ended = [result for day in self.days for name, result in day.results if name == event]
            self.tell(f'{event}:', ', '.join(ended) or 'none ended')
        for first in range(0, len(self.days), WEEK):
            new = [f'{thing} (day {day})' for day, row in enumerate(self.days[first:first + WEEK], first + 1)
                   for thing in row.new]
            self.tell(f'week {first // WEEK + 1}: {len(new)} new:', ', '.join(new))
        self.tell('longest waits in minutes:', ', '.join(f'{island} {seconds / 60:.1f}' for island, seconds in
                                                         self.waits.most_common(LONGEST_WAITS)))
        too_long = [f'{island} {seconds / 60:.1f}' for place, (island, seconds) in enumerate(self.waits.items())
                    if seconds / 60 > (MOST_WAITING if place < FIRST_ISLANDS else MOST_WAITING_LATER)]
        self.tell('too long:', ', '.join(too_long) or 'none')
        undone = sorted(task for task, is_done in self.tasks.items() if not is_done)
        self.tell('never done:', ', '.join(undone) or 'nothing')

    def uses_of_crystals(self):
        for use, amount in sum((day.crystals for day in self.days), collections.Counter()).most_common():
            when = [str(number) for number, day in enumerate(self.days, 1) if use in day.crystals]
            yield f'{use} {amount} (day {" ".join(when[:DAYS_TOLD])}{" ..." * (len(when) > DAYS_TOLD)})'
