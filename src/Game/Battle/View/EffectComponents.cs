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
}
