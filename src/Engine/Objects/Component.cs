using System.Text.Json;

namespace Frameward.Engine;

/// <summary>A piece of behaviour on a scene object. Derived types override the events that they want.</summary>
[Scripted]
public abstract class Component
{
    private static long _created;

    private bool _enabled = true, _entered, _begun, _ending;
    private Strikes _strikes;

    /// <summary>The object that it sits on, for good.</summary>
    public SceneObject Object { get; private set; } = null!;

    /// <summary>False once it is destroyed.</summary>
    public bool Alive { get; private set; }

    /// <summary>Alive, enabled, and its object is active in the scene.</summary>
    public bool Running { get; private set; }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            _enabled = value;
            Refresh();
        }
    }

    /// <summary>Components hear all events in the order in which they were created.</summary>
    internal long Serial { get; private set; }

    /// <summary>It has just been added. <see cref="Object"/> is set.</summary>
    protected virtual void WhenCreated() { }

    /// <summary>It starts <see cref="Running"/>.</summary>
    protected virtual void WhenEnabled() { }

    /// <summary>Once, in the first frame that finds it running, before any other event of a frame.</summary>
    protected virtual void BeforeFirstFrame() { }

    /// <summary>Every 20 ms of scaled time.</summary>
    protected virtual void EachFixedStep() { }

    protected virtual void EachFrame() { }

    /// <summary>After tasks, tweens and animations of the frame: cameras follow here.</summary>
    protected virtual void EachLateFrame() { }

    /// <summary>The only place where <c>Overlay</c> draws; not called without a viewer.</summary>
    protected virtual void WhenOverlay() { }

    protected virtual void WhenPaused(bool paused) { }

    protected virtual void WhenFocusChanged(bool focused) { }

    /// <summary>Its events have thrown frame after frame, and would go on so.</summary>
    protected virtual void WhenFailing()
    {
        Log.Error($"{this} keeps failing and is switched off.");
        Enabled = false;
    }

    /// <summary>It no longer runs.</summary>
    protected virtual void WhenDisabled() { }

    /// <summary>It is about to go. It and its object can still be used.</summary>
    protected virtual void WhenDestroyed() { }

    /// <summary>The program ends; everything is destroyed next.</summary>
    protected virtual void WhenQuitting() { }

    /// <summary>Takes over the settings of another component of its type, but no handlers: <see cref="SceneObject.Clone"/>.</summary>
    public virtual void CopyFrom(Component source) { }

    /// <summary>Takes its settings from a scene file.</summary>
    public virtual void Read(JsonElement settings) { }

    /// <summary>Runs steps over several frames, at once up to the first wait. The task ends with this component.</summary>
    public FrameTask Start(IEnumerator<Wait> steps) => Tasks.Start(this, steps);

    /// <summary>Ends all tasks that this component has started.</summary>
    public void StopTasks() => Tasks.Stop(this);

    /// <summary>Removes it from its object at the end of the frame.</summary>
    public void Destroy() => World.DestroyLater(this);

    /// <summary>Removes it from its object at once.</summary>
    public void DestroyNow()
    {
        if (!Alive || _ending)
            return;
        End();
        Object.Remove(this);
        Vanish();
    }

    public override string ToString() => Object == null ? GetType().Name : $"{GetType().Name} of {Object.Name}";

    internal void Attach(SceneObject owner)
    {
        Object = owner;
        Alive = true;
    }

    /// <summary>The object stands: events begin.</summary>
    internal void Enter()
    {
        if (_entered || _ending)
            return;
        _entered = true;
        Serial = ++_created;
        ComponentEvents.Add(this);
        Guard(static c => c.WhenCreated(), nameof(WhenCreated));
        Refresh();
    }

    /// <summary>Compares what it should be with what it is, and tells it about the difference.</summary>
    internal void Refresh()
    {
        bool run = _entered && !_ending && _enabled && Object.ActiveInScene;
        if (run == Running)
            return;
        Running = run;
        if (!run)
        {
            Guard(static c => c.WhenDisabled(), nameof(WhenDisabled));
            return;
        }
        if (!_begun)
            ComponentEvents.AddFresh(this);
        Guard(static c => c.WhenEnabled(), nameof(WhenEnabled));
    }

    internal void Begin()
    {
        if (_begun || !Running)
            return;
        _begun = true;
        Guard(static c => c.BeforeFirstFrame(), nameof(BeforeFirstFrame));
    }

    /// <summary>The last events. It stays usable until <see cref="Vanish"/>.</summary>
    internal void End()
    {
        if (_ending)
            return;
        _ending = true;
        Refresh();
        if (_entered)
            Guard(static c => c.WhenDestroyed(), nameof(WhenDestroyed));
    }

    internal void Vanish()
    {
        End();
        Tasks.Stop(this);
        Alive = false;
        ComponentEvents.SomeGone();
    }

    internal void Raise(FrameEvent e)
    {
        if (!(e == FrameEvent.Quitting ? Alive : Running && (_begun || e >= FrameEvent.Paused)))
            return;
        try
        {
            switch (e)
            {
                case FrameEvent.FixedStep:
                    EachFixedStep();
                    break;
                case FrameEvent.Frame:
                    EachFrame();
                    break;
                case FrameEvent.LateFrame:
                    EachLateFrame();
                    break;
                case FrameEvent.Overlay:
                    WhenOverlay();
                    break;
                case FrameEvent.Paused:
                    WhenPaused(Application.Paused);
                    break;
                case FrameEvent.FocusChanged:
                    WhenFocusChanged(Application.Focused);
                    break;
                case FrameEvent.Quitting:
                    WhenQuitting();
                    break;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{this}, {e}");
            if (_strikes.Add() < Strikes.Most)
                return;
            _strikes = default;
            Guard(static c => c.WhenFailing(), nameof(WhenFailing));
        }
    }

    private void Guard(Action<Component> call, string name)
    {
        try
        {
            call(this);
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{this}, {name}");
        }
    }
}
