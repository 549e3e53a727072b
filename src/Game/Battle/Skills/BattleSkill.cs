namespace Frameward.Game.Battle.Skills;

public partial class BattleSkill : IDispose
{
}

public enum JoyUsePhase
{
    None = 0,
    Sing = 1,
    Charge = 2,
}
