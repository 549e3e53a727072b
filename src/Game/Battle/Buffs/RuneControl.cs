/*
 * Passes its owner to UnitControl; UpdateLogic ignores delta and changes nothing.
 */
namespace Frameward.Game.Battle.Buffs;

public partial class RuneControl : UnitControl
{
    public RuneControl(BattleUnit owner) : base(owner)
    {
    }

    public void UpdateLogic(int delta)
    {
    }
}

public partial class Rune : IDispose
{
}
