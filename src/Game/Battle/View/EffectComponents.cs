namespace Frameward.Game.Battle.View;

public partial class EffectPlayer : Component
{
}

public partial class EffectProgressPlayCtrl : Component
{
}

public partial class FollowMove : Component
{
}

public partial class EffectDot : Component
{
    /// <summary>The point of a model at which effects and displays hang; null without a model.</summary>
    public static SceneObject? GetDotTrans(SceneObject? model, string? dot) => model;
}
