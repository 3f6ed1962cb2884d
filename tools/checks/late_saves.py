"""Saves of a player who has come far, from which monkey, spoil_saves, kill_saves and prices start.

The player has finished 64 levels. Trains and boats run on the island, advisors work there and in the village, offers
and boosters are running, and a pass has left rewards behind. All events but the pass take turns, so each save has
other ones running.
"""
import concurrent.futures, pathlib, shutil

from playing import Fault, Game, has_cargo, read_prices


def buy(offer):
    """Commands that buy an offer with exactly the money for it."""
    price = read_prices()[offer]
    return f'grant {price["currency"]} {price["amount"]}', f'buy_offer {offer}'


WEEKS_BEFORE = ['skip_guides', 'finish_levels 64', 'run 5', 'total_sectors 200', 'run 2', 'pass_progress 44',
                'complete_missions 2 5', 'skip_time 604800', 'skip_time 86400', 'pass_progress 600', 'pass_claim 0 0',
                'pass_claim_chests', *buy('mapwright_offer_battle_pass_silver'),
                *buy('mapwright_offer_double_gold_miner'), 'grant currency_pickaxe 60', 'top_reward 1',
                'open_stone 1', 'open_stone 2', 'treasure_goal 4 12', 'run 1']
DAYS_BEFORE = {
    'territories': ['scene CaptureTerritoriesEvent', 'run 15', 'skip_guides', 'try tap Close', 'run 1', 'work 10',
                    'grant ct_currency_roulette_token 30', 'roll_machine 1', 'grant ct_currency_book 50 advisor_finn 2',
                    'buy_upgrade 1', 'complete_goal 1', 'claim_goal 1', 'run 3',
                    'buy_offer mapwright_ct_roulette_token_free_pack', 'scene Gameplay', 'run 8'],
    'sea': ['skip_time 259200', 'run 1', 'complete_missions 1 4', 'claim_missions 1 3', 'claim_sea_chest 1', 'run 1']}
VILLAGE = ['Townhall', 'Shrine', 'Academy', 'ElixirMine', 'CrystalMine', 'Market']
# Enough upgrades to open the market.
BUILD = [f'try hub_{step} {building}' for _ in range(5) for building in VILLAGE for step in ('upgrade', 'finish')]
# Cards, items and the markers on them, some of them seen; a village in which an upgrade is under way.
COLLECT = ['complete_daily_quest 1', 'claim_daily_quest 1', 'claim_daily_chest 20', 'claim_days',
           'grant common_chest 3 epic_chest 1 currency_crystals 500', 'grant common_chest 3',
           'try offer legendary_cap', 'window ItemUpgradeWindow', 'run 1', 'boost speed', 'boost income',
           'free_upgrades 2', 'away 600', 'grant summoning_crystal 12 advisor_guard 1 currency_hammer 9000',
           'summon 10', 'item_level advisor_guard 2', 'appoint_ministry advisor_guard axe_ministry',
           *BUILD, 'try hub_upgrade Townhall', 'hub_buy 1', 'hub_offer crystal']


def play_late_saves(options, folder):
    """Plays the saves and returns their folders, by event. A kill ends each play, in the middle of the game."""
    with concurrent.futures.ThreadPoolExecutor(options.jobs) as pool:
        saves = pool.map(lambda event: play(options, pathlib.Path(folder, event), event), DAYS_BEFORE)
        return dict(zip(DAYS_BEFORE, saves))


def play(options, folder, event):
    # A script that is killed doesn't save the clock, so the weeks pass in one that ends properly.
    with Game(options, folder) as game:
        game.reach_map()
        game.do(*WEEKS_BEFORE, *DAYS_BEFORE[event])
    with Game(options, folder) as game:
        game.reach_map()
        play_until_trade(game)
        game.do(*COLLECT)
        leave_finds(game)
        game.do('run 1', 'background')
        game.kill()
    return folder


def play_until_trade(game):
    for _ in range(200):
        game.do('coins 100000000', 'autoplay 0.5')
        if has_cargo(game.state['trains']) and has_cargo(game.state['boats']):
            return
    raise Fault('locked out', f'trains and boats never carry goods on {game.state["level"]}')


def leave_finds(game):
    """Leaves damage and chests on the map, since the automatic player repairs and collects everything."""
    sender = game.state['connections'][0]['from']
    game.do(f'damage {sender["q"]} {sender["r"]} 15',
            *(f'try map_chest {sender["q"] + step} {sender["r"]}' for step in range(-3, 4)))


class Beginnings:
    """The saves from which games start in turn: a new one and each late one, or with --late only those."""

    @staticmethod
    def add_option(parser):
        parser.add_argument('--late', action='store_true', help='no game begins as a new one')

    def __init__(self, options, folder):
        self.late = play_late_saves(options, folder)
        self.saves = [None] * (not options.late) + list(self.late.values())

    def begin(self, seed, folder):
        """Copies the save whose turn it is into the folder, and returns it; None for a new game."""
        if save := self.saves[seed % len(self.saves)]:
            shutil.copytree(save, folder, dirs_exist_ok=True)
        return save
