/*
 * Names BattleUnit as the base class for all partial declarations of BattleActor.
 */
namespace Frameward.Game.Battle.Units;

public partial class BattleActor : BattleUnit
{
}

public partial class BattlePropSolt
{
}

public enum BATTLE_PROP_SLOT
{
    Main = 0,
    Left = 1,
    Top = 2,
}
