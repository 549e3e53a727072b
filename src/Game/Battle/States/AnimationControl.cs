namespace Frameward.Game.Battle.States;

public partial class AnimationControl : UnitControl
{
}

public partial class AnimationClipOverrides
{
}
