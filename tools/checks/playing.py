"""Shared by the scripts that play the real game from outside, through its driver."""
import argparse, collections, contextlib, json, math, os, pathlib, re, select, shlex, signal, sqlite3, subprocess, sys
import tempfile

ROOT = pathlib.Path(__file__).resolve().parents[2]
DATABASE = 'UserData.db'
SANITIZER = re.compile(r'\wSanitizer: |runtime error:')
BROKEN = re.compile(r'the game broke down|terminate called|bad_alloc')
FAULTS = ['crashes', 'hangs', 'sanitizer reports', 'locked out']

IN_SCENE = re.compile(r'^\w+\[0\]/Interface\[0\]/(WindowCanvas\[0\]/)?')
NO_WINDOW = re.compile(r'(BackHud|Hud|TopHud|CurrencyContainer|DebugObject|PointerCanvas|Popups|SectorLocks|WorldCanvas)\[0\]')
CLOSING = re.compile(r'/(Close|Skip|Break|Back|Hide)\[0\]$')
TAKING = re.compile(r'/(Claim|Leave|Ok)\[0\]$')

PRICE = re.compile(r'(?<![\d.-])(\d[\d.]*)([KMBT]?) <sprite name=(crystal|star)>')
PRICE_ON_SHELF = re.compile(r'_pack\d\[0\]/Buy\[0\]: *(\d[\d.]*)([KMBT]?)$')  # a picture beside it shows the currency
SOLD_FOR_STARS = re.compile(r'crystals_pack')
UNITS = {'': 1, 'K': 1e3, 'M': 1e6, 'B': 1e9, 'T': 1e12}

Button = collections.namedtuple('Button', 'path text')


class Fault(Exception):
    """Its arguments are the kind and what was seen."""


def made_folder(name):
    """The folder that an option names. It is created if necessary."""
    try:
        os.makedirs(name, exist_ok=True)
    except OSError as error:
        raise argparse.ArgumentTypeError(error)
    return name


def read_options(description, add_own):
    parser = argparse.ArgumentParser(description=description, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument('--game', default=str(ROOT / 'build/release/mapwright'))
    parser.add_argument('--seed', type=int, default=1)
    parser.add_argument('--jobs', type=int, default=2, help='games at a time')
    parser.add_argument('--patience', type=float, default=120, help='seconds without an answer that count as a hang')
    add_own(parser)
    options = parser.parse_args()
    for name, value in vars(options).items():
        least = 0 if name == 'seed' else math.ulp(0)
        if type(value) in (int, float) and not least <= value < math.inf:
            parser.error(f'--{name} {value} makes no sense')
    if not os.path.isfile(options.game) or not os.access(options.game, os.X_OK):
        sys.exit(f'There is no game at {options.game}; ./check builds it')
    # A runaway game must not use up the machine's memory. Sanitizers need all of the address space.
    is_sanitized = b'__asan_init' in pathlib.Path(options.game).read_bytes()
    options.memory = 'export ASAN_OPTIONS=hard_rss_limit_mb=2000' if is_sanitized else 'ulimit -d 2000000'
    return options


def find_document(name):
    """The file from which the game reads a document: GameConfig overrides Config."""
    live = ROOT / 'assets/Settings/GameConfig' / f'{name}.json'
    return live if live.exists() else ROOT / 'assets/Config' / live.name


def read_prices():
    """What offers cost, by the ids of their products."""
    rows = json.loads(find_document('inGameInAppInfoJson').read_text())['inGameInAppInfos']
    return {row['productId']: row['offlinePriceString'] for row in rows}


def query(folder, sql, *values):
    with contextlib.closing(sqlite3.connect(pathlib.Path(folder, DATABASE), isolation_level=None)) as database:
        database.text_factory = bytes
        return database.execute(sql, values).fetchall()


def records_in(folder):
    return {record.decode(): text for record, text in query(folder, 'SELECT id, json FROM UserData ORDER BY id')}


def other_scene(state):
    """Where a player could go now: the other map is open during its event."""
    is_open = state.get('events', {}).get('CT', {}).get('state') == 'running'
    return 'CaptureTerritoriesEvent' if is_open and state['scene'] == 'Gameplay' else 'Gameplay'


def has_cargo(vehicles):
    return any(vehicle['cargo'] for vehicle in vehicles)


def buttons_in(answer):
    """The buttons in an answer to "buttons": all that would take a tap."""
    lines = (IN_SCENE.sub('', line).partition(':') for line in answer.splitlines())
    return [Button(path, text) for path, _, text in lines]


def price_on(button):
    """The currency and the amount, if the button costs crystals or stars."""
    if found := PRICE.search(button.text):
        return f'currency_{found[3]}s', float(found[1]) * UNITS[found[2]]
    if found := PRICE_ON_SHELF.search(':'.join(button)):
        kind = 'stars' if SOLD_FOR_STARS.search(button.path) else 'crystals'
        return f'currency_{kind}', float(found[1]) * UNITS[found[2]]
    return None, 0


def close_windows(game):
    """Closes all windows. Takes what a window gives only if nothing else closes it."""
    for _ in range(60):
        if not (windows := game.state.get('windows')):
            return
        paths = [path for path, _ in buttons_in(game.do('try buttons')) if not NO_WINDOW.match(path)]
        closing = [path for way in (TAKING, CLOSING) for path in paths if way.search(path)]
        game.do(f'try tap {closing[-1]}' if closing else 'tap 540 300', 'run 1')
        if game.state.get('windows') == windows:
            game.do('key back', 'run 1')
    raise Fault('locked out', f'{game.state["windows"]} can\'t be closed')


def launch(game, do):
    """Flies to the next island, as the goals' window offers, unless the flight has begun."""
    island = game.state['level']
    do('try tap GoalsButton', 'run 1', 'try tap NextLevelButton', 'run 1')
    do('try tap Ok', 'run 1')
    for _ in range(60):
        if game.state.get('windows') or game.state.get('level', island) != island:
            return
        do('run 1')
    raise Fault('locked out', f'no launch from {island}')


class Game:
    """One run of the driver on a data folder. `state` is what the game said about itself after the last command."""

    def __init__(self, options, folder, *arguments, limit=':'):
        self.command = [options.game, '--drive', '-', *arguments]
        self.folder, self.patience = str(folder), options.patience
        self.script, self.state, self.is_killed = [], {}, False
        self.log_file = tempfile.TemporaryFile('a+', errors='replace')
        # The log goes through a process of its own, because the game's limits would cut it short.
        self.logger = subprocess.Popen(['cat'], stdin=subprocess.PIPE, stdout=self.log_file)
        limited = ['sh', '-c', f'{options.memory}; {limit}; exec "$@"', 'sh']
        self.process = subprocess.Popen(limited + self.command + ['--data', self.folder], bufsize=0,
                                        stdin=subprocess.PIPE, stdout=subprocess.PIPE, stderr=self.logger.stdin,
                                        start_new_session=True)
        self.logger.stdin.close()

    def __enter__(self):
        return self

    def __exit__(self, failure, *_):
        if failure:
            self.kill()
        self.close()

    def do(self, *lines):
        """Runs commands and returns their output; None if the game was killed. A refusal without `try` is a fault."""
        self.script += lines
        with contextlib.suppress(BrokenPipeError):
            self.process.stdin.write('\n'.join((*lines, 'state\n')).encode())
        answer = b''
        while not (end := re.search(rb'(?m)^(\{.*\})\n\Z', answer)):
            if not select.select([self.process.stdout], [], [], self.patience)[0]:
                raise Fault('hangs', f'no answer to "{"; ".join(lines)}" in {self.patience} s')
            more = self.process.stdout.read(1 << 16)
            if not more:
                return self.close()
            answer += more
        self.state = json.loads(end[1].decode(errors='replace'))
        return answer[:end.start()].decode(errors='replace')

    def reach_map(self, step=1):
        """Runs in steps of so many seconds until the map has been loaded."""
        for _ in range(round(30 / step)):
            if self.do(f'run {step}') is None or 'level' in self.state:
                return
        raise Fault('locked out', 'the map never comes')

    def kill(self):
        """Kills the game as the system would. Any thread may call this."""
        self.is_killed = True
        if self.process.returncode is None:
            with contextlib.suppress(ProcessLookupError):
                os.killpg(self.process.pid, signal.SIGKILL)

    def close(self):
        if self.process.returncode is not None:
            return
        try:
            self.process.communicate(timeout=self.patience)
        except subprocess.TimeoutExpired:
            self.kill()
            self.close()
            raise Fault('hangs', 'the game never quits')
        self.logger.wait()  # until the game's own process is gone too
        for line in self.log():
            if SANITIZER.search(line):
                raise Fault('sanitizer reports', line)
        if not self.is_killed and (self.process.returncode or any(map(BROKEN.search, self.log()))):
            raise Fault('crashes', ' | '.join(self.log()[-3:]))

    def log(self):
        self.log_file.seek(0)
        return self.log_file.read().splitlines()

    def complaints(self):
        return [found[0] for line in self.log() if (found := re.search(r'\[(error|warning)\].*', line))]

    def as_shell_script(self, save):
        """A script that plays the same on a copy of the save."""
        lines = [f'data=$(mktemp -d); cp -r {save}/. "$data"; {shlex.join(self.command)} --data "$data" <<END',
                 *self.script, 'END\n']
        return '\n'.join(lines).replace(self.folder, '$data')


def report(tool, figures, kinds, faults):
    """Prints the figures and ends the tool. It succeeds if it found no faults, and checked anything at all."""
    print(f'{tool}: ' + ', '.join(f'{figures[kind]} {kind}' for kind in kinds + faults))
    if not any(figures[kind] for kind in kinds):
        sys.exit(f'{tool} has asked nothing')
    sys.exit(any(figures[kind] for kind in faults))
