namespace Frameward.Game.Battle.View;

public partial interface IBattleUIOrnament
{
}

public abstract partial class BattleHudView
{
}

public abstract partial class OrnamentSkill
{
}
