namespace Frameward.Game.Battle.View;

public partial class BattleDebugProperties : Component
{
}

public static partial class LayerDefine
{
}
