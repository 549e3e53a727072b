namespace Frameward.Presentation.Widgets;

public partial class EventTriggerListener : Component, IHoldsCallbacks
{
    public void Clear() { } // UNBUILT
}

public delegate void VoidDelegate(SceneObject go);

public delegate void VoidDelegatePoint(SceneObject go, Pointer data);
