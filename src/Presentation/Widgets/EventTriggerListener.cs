namespace Frameward.Presentation.Widgets;

public partial class EventTriggerListener : Component
{
}

public delegate void VoidDelegate(SceneObject go);

public delegate void VoidDelegatePoint(SceneObject go, Pointer data);
