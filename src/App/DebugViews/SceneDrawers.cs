namespace Frameward.App.DebugViews;

public partial class AttackBoxDrawer : Component
{
}

public partial class TrackMovePoint : Component
{
}
