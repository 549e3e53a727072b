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

public enum RUNE_TYPE
{
    AttrNone = 1,
    AttrLight = 2,
    AttrIce = 3,
    AttrFire = 4,
    AttrDark = 5,
}
