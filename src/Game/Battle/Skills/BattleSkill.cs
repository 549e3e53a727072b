namespace Frameward.Game.Battle.Skills;

public partial class BattleSkill : IDispose
{
    /// <summary>The share of max HP at which a last-stand skill keeps its actor.</summary>
    public FFactor GuiXiHpLine => FFactor.zero;

    public void Dispose()
    {
    }
}

public enum JoyUsePhase
{
    None = 0,
    Sing = 1,
    Charge = 2,
}
