namespace Frameward.Game.Battle.View;

public static partial class BattleView
{
}

public partial class NoBattleView : IBattleUIOrnament, IBattleCameraControl, IEffectManager, IBattleUIManager, IUnitViews
{
}

public partial interface IUnitViews
{
}
