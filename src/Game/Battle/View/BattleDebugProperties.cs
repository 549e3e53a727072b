namespace Frameward.Game.Battle.View;

public partial class BattleDebugProperties : Component
{
}

public static partial class LayerDefine
{
    public const string LAYER_SCENE = "Scene";
}
