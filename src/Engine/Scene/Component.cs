using System.Text.Json;

namespace Frameward.Engine;

/// <summary>A piece of behaviour on a scene object. Derived types override the events that they want.</summary>
[Scripted]
public abstract class Component
{
    private static long _created;

    private bool _enabled = true, _isInitialized, _isStarted, _isDestroying;
    private FailureCounter _failures;

    /// <summary>The object that it sits on, for good.</summary>
    public SceneObject Object { get; private set; } = null!;

    /// <summary>False once it is destroyed.</summary>
    public bool IsAlive { get; private set; }

    /// <summary>Alive, enabled, and its object is active in the scene.</summary>
    public bool EnabledInScene { get; private set; }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            _enabled = value;
            UpdateEnabledInScene();
        }
    }

    /// <summary>Components hear all events in the order in which they were created.</summary>
    internal long CreationIndex { get; private set; }

    /// <summary>It has just been added. <see cref="Object"/> is set.</summary>
    protected virtual void OnCreate() { }

    /// <summary>It starts <see cref="EnabledInScene"/>.</summary>
    protected virtual void OnEnable() { }

    /// <summary>Once, in the first frame that finds it running, before any other event of a frame.</summary>
    protected virtual void OnStart() { }

    /// <summary>Every 20 ms of scaled time.</summary>
    protected virtual void OnFixedUpdate() { }

    protected virtual void OnUpdate() { }

    /// <summary>After tasks, tweens and animations of the frame: cameras follow here.</summary>
    protected virtual void OnLateUpdate() { }

    /// <summary>The only place where <c>Overlay</c> draws; not called without a viewer.</summary>
    protected virtual void OnDebugUi() { }

    protected virtual void OnPauseChanged(bool paused) { }

    protected virtual void OnFocusChanged(bool focused) { }

    /// <summary>Its events have thrown frame after frame, and would go on so.</summary>
    protected virtual void OnRepeatedFailure()
    {
        Log.Error($"{this} keeps failing and is switched off.");
        Enabled = false;
    }

    /// <summary>It no longer runs.</summary>
    protected virtual void OnDisable() { }

    /// <summary>It is about to go. It and its object can still be used.</summary>
    protected virtual void OnDestroy() { }

    /// <summary>The program ends; everything is destroyed next.</summary>
    protected virtual void OnQuit() { }

    /// <summary>Takes over the settings of another component of its type, but no handlers: <see cref="SceneObject.Clone"/>.</summary>
    public virtual void CopyFrom(Component source) { }

    /// <summary>Takes its settings from a scene file.</summary>
    public virtual void Read(JsonElement settings) { }

    /// <summary>Runs steps over several frames, at once up to the first wait. The task ends with this component.</summary>
    public Coroutine StartCoroutine(IEnumerator<Wait> steps) => Coroutines.Start(this, steps);

    /// <summary>Ends all tasks that this component has started.</summary>
    public void StopCoroutines() => Coroutines.Stop(this);

    /// <summary>Removes it from its object at the end of the frame.</summary>
    public void Destroy() => World.QueueDestroy(this);

    /// <summary>Removes it from its object at once.</summary>
    public void DestroyNow()
    {
        if (!IsAlive || _isDestroying)
            return;
        BeginDestroy();
        Object.Remove(this);
        FinishDestroy();
    }

    public override string ToString() => Object == null ? GetType().Name : $"{GetType().Name} of {Object.Name}";

    internal void Attach(SceneObject owner)
    {
        Object = owner;
        IsAlive = true;
    }

    /// <summary>The object stands: events begin.</summary>
    internal void Initialize()
    {
        if (_isInitialized || _isDestroying)
            return;
        _isInitialized = true;
        CreationIndex = ++_created;
        ComponentEvents.Add(this);
        InvokeSafely(static c => c.OnCreate(), nameof(OnCreate));
        UpdateEnabledInScene();
    }

    /// <summary>Compares what it should be with what it is, and tells it about the difference.</summary>
    internal void UpdateEnabledInScene()
    {
        bool run = _isInitialized && !_isDestroying && _enabled && Object.ActiveInScene;
        if (run == EnabledInScene)
            return;
        EnabledInScene = run;
        if (!run)
        {
            InvokeSafely(static c => c.OnDisable(), nameof(OnDisable));
            return;
        }
        if (!_isStarted)
            ComponentEvents.AddUnstarted(this);
        InvokeSafely(static c => c.OnEnable(), nameof(OnEnable));
    }

    internal void RunStart()
    {
        if (_isStarted || !EnabledInScene)
            return;
        _isStarted = true;
        InvokeSafely(static c => c.OnStart(), nameof(OnStart));
    }

    /// <summary>The last events. It stays usable until <see cref="FinishDestroy"/>.</summary>
    internal void BeginDestroy()
    {
        if (_isDestroying)
            return;
        _isDestroying = true;
        UpdateEnabledInScene();
        if (_isInitialized)
            InvokeSafely(static c => c.OnDestroy(), nameof(OnDestroy));
    }

    internal void FinishDestroy()
    {
        BeginDestroy();
        Coroutines.Stop(this);
        IsAlive = false;
        ComponentEvents.MarkForSweep();
    }

    internal void Raise(ComponentEvent e)
    {
        if (!(e == ComponentEvent.Quit ? IsAlive : EnabledInScene && (_isStarted || e >= ComponentEvent.PauseChanged)))
            return;
        try
        {
            switch (e)
            {
                case ComponentEvent.FixedUpdate:
                    OnFixedUpdate();
                    break;
                case ComponentEvent.Update:
                    OnUpdate();
                    break;
                case ComponentEvent.LateUpdate:
                    OnLateUpdate();
                    break;
                case ComponentEvent.DebugUi:
                    OnDebugUi();
                    break;
                case ComponentEvent.PauseChanged:
                    OnPauseChanged(Application.IsPaused);
                    break;
                case ComponentEvent.FocusChanged:
                    OnFocusChanged(Application.IsFocused);
                    break;
                case ComponentEvent.Quit:
                    OnQuit();
                    break;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{this}, {e}");
            if (_failures.Add() < FailureCounter.MaxFailedFrames)
                return;
            _failures = default;
            InvokeSafely(static c => c.OnRepeatedFailure(), nameof(OnRepeatedFailure));
        }
    }

    private void InvokeSafely(Action<Component> call, string name)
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
