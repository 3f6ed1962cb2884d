"""Moments in which something outside of the game is wrong, and is right again at its next start: see spoil_saves."""
import argparse, collections, os, pathlib, shutil, tempfile

from playing import DATABASE, ROOT, Fault, Game, find_document

A_YEAR = 365 * 86400

# `happen(options, folder)` plays through the trouble, and ends it.
Moment = collections.namedtuple('Moment', 'name sound happen')


def belongings(state):
    """What nobody loses by a bad moment, as numbers that only grow."""
    owned = {key: state[key] for key in ('sector', 'openHexes', 'coins', 'crystals', 'collectedQuests')}
    owned |= {f'chests.{kind}': count for kind, count in state['openedChests'].items()}
    owned |= {f'item.{name}': item['level'] for name, item in state['inventory'].items()}
    owned |= {f'hub.{name}': place['level'] for name, place in state['hub'].items() if isinstance(place, dict)}
    return owned | {f'finished.{state["level"]}': 1}


def start_in_trouble(options, folder):
    """The map may come, or the game asks to try again."""
    with Game(options, folder) as game:
        game.do('run 8', 'run 11')


def out_of_reach(name):
    def happen(options, folder):
        file, away = folder / name, folder / 'away'
        file.rename(away)
        file.symlink_to(file)  # nobody can open it, whatever his rights
        start_in_trouble(options, folder)
        if file.is_symlink():
            away.replace(file)
    return happen


def replaced(put):
    """The store, while the game plays."""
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
            game.do('quit', f'clock {seconds}', 'restart', 'run 12', 'quit', f'clock {-seconds}', 'restart')
            game.reach_map()
            now = float((folder / 'clock-of-scripts').read_text())
            waits = [event.get('startTime', 0) - now for event in game.state['events'].values()]
            waits += [place.get('secondsLeft', 0) for place in game.state['hub'].values() if isinstance(place, dict)]
            if max(waits) > A_YEAR / 4:
                raise Fault('lost for good', f'something waits for {max(waits):.0f} seconds')
    return happen


def spoiled(document):
    """A file of the game's content, in a copy of the game."""
    def happen(options, folder):
        with tempfile.TemporaryDirectory() as copy:
            shutil.copytree(ROOT / 'assets', f'{copy}/assets')
            game = shutil.copy(options.game, copy)
            file = pathlib.Path(copy, document)
            file.write_bytes(file.read_bytes()[:file.stat().st_size // 2])
            start_in_trouble(argparse.Namespace(**{**vars(options), 'game': game}), folder)
    return happen


def all_moments(sound):
    documents = [find_document(file.stem) for file in sorted((ROOT / 'assets/Config').glob('*.json'))]
    documents += sorted((ROOT / 'assets/Settings').glob('*.json'))
    documents.append(ROOT / 'assets/Gamedesign/Levels' / f'{sound.state["level"]}.json')
    happenings = {'the store is out of reach': out_of_reach(DATABASE),
                  'the preferences are out of reach': out_of_reach('preferences.json'),
                  'the store is deleted in play': replaced(os.remove),
                  'the store is replaced in play': replaced(put_another),
                  'the clock is a year ahead': clock_off(A_YEAR), 'the clock is a year back': clock_off(-A_YEAR)}
    happenings |= {f'{file.name} is spoiled': spoiled(file.relative_to(ROOT)) for file in documents}
    return [Moment(name, sound, happen) for name, happen in happenings.items()]
