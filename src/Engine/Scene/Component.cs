namespace Frameward.Engine;

/// <summary>A component of a scene object. Derived classes override the event methods that they need.</summary>
[ScriptAccessible]
public abstract class Component
{
    private static long _createdCount;

    private bool _enabled = true, _isInitialized, _isStarted, _isDestroying;
    private FailureCounter _failureCounter;

    /// <summary>The object that the component belongs to. It never changes.</summary>
    public SceneObject SceneObject { get; private set; } = null!;

    /// <summary>False after the component was destroyed.</summary>
    public bool IsAlive { get; private set; }

    /// <summary>Whether the component is alive and enabled, and its object is active in the scene.</summary>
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

    /// <summary>The component's index in creation order. Events are sent to older components first.</summary>
    internal long CreationIndex { get; private set; }

    /// <summary>Called once before all other events.</summary>
    protected virtual void OnCreate() { }

    /// <summary>Called when <see cref="EnabledInScene"/> becomes true.</summary>
    protected virtual void OnEnable() { }

    /// <summary>Called once, before the first update event of the component.</summary>
    protected virtual void OnStart() { }

    /// <summary>Called every 20 ms of scaled time.</summary>
    protected virtual void OnFixedUpdate() { }

    protected virtual void OnUpdate() { }

    /// <summary>Called after all coroutines, tweens and animations have been updated.</summary>
    protected virtual void OnLateUpdate() { }

    /// <summary>Called while a frame is drawn, but not in headless mode. <see cref="DebugUi"/> can only be used in this method.</summary>
    protected virtual void OnDebugUi() { }

    protected virtual void OnPauseChanged(bool paused) { }

    protected virtual void OnFocusChanged(bool focused) { }

    /// <summary>Called when the component keeps throwing exceptions. By default, disables the component.</summary>
    protected virtual void OnRepeatedFailure()
    {
        Log.Error($"{this} fails repeatedly and is disabled.");
        Enabled = false;
    }

    /// <summary>Called when <see cref="EnabledInScene"/> becomes false.</summary>
    protected virtual void OnDisable() { }

    /// <summary>Called before the component is destroyed, while the component and its object can still be used.</summary>
    protected virtual void OnDestroy() { }

    /// <summary>Called when the application quits, before any objects are destroyed.</summary>
    protected virtual void OnQuit() { }

    /// <summary>Copies the settings of another component of the same type, but not its event handlers. Used by <see cref="SceneObject.Clone"/>.</summary>
    public virtual void CopyFrom(Component source) { }

    /// <summary>Reads the settings of the component from a scene file. The caller then warns about all settings that were not read.</summary>
    public virtual void Read(JsonObjectReader settings) { }

    /// <summary>Starts a coroutine and runs it immediately up to its first wait. It ends when the component is destroyed.</summary>
    public Coroutine StartCoroutine(IEnumerator<Wait> steps) => Coroutines.Start(this, steps);

    /// <summary>Stops all coroutines that this component has started.</summary>
    public void StopCoroutines() => Coroutines.Stop(this);

    /// <summary>Removes the component from its object at the end of the frame.</summary>
    public void Destroy() => World.QueueDestroy(this);

    /// <summary>Removes the component from its object immediately.</summary>
    public void DestroyNow()
    {
        if (!IsAlive || _isDestroying)
            return;
        BeginDestroy();
        SceneObject.Remove(this);
        FinishDestroy();
    }

    public override string ToString() => SceneObject == null ? GetType().Name : $"{GetType().Name} of {SceneObject.Name}";

    internal void Attach(SceneObject owner)
    {
        SceneObject = owner;
        IsAlive = true;
    }

    /// <summary>
    /// Calls <see cref="OnCreate"/> and, if the component is enabled and its object is active, <see cref="OnEnable"/>. The object must already be fully
    /// constructed.
    /// </summary>
    internal void Initialize()
    {
        if (_isInitialized || _isDestroying)
            return;
        _isInitialized = true;
        CreationIndex = ++_createdCount;
        ComponentEvents.Add(this);
        InvokeSafely(static c => c.OnCreate(), nameof(OnCreate));
        UpdateEnabledInScene();
    }

    /// <summary>Updates <see cref="EnabledInScene"/>, and calls <see cref="OnEnable"/> or <see cref="OnDisable"/> if it has changed.</summary>
    internal void UpdateEnabledInScene()
    {
        bool run = _isInitialized && !_isDestroying && _enabled && SceneObject.ActiveInScene;
        if (run == EnabledInScene)
            return;
        EnabledInScene = run;
        if (!run)
        {
            InvokeSafely(static c => c.OnDisable(), nameof(OnDisable));
            return;
        }
        if (!_isStarted)
            ComponentEvents.QueueForStart(this);
        InvokeSafely(static c => c.OnEnable(), nameof(OnEnable));
    }

    internal void StartIfEnabled()
    {
        if (_isStarted || !EnabledInScene)
            return;
        _isStarted = true;
        InvokeSafely(static c => c.OnStart(), nameof(OnStart));
    }

    /// <summary>
    /// Disables the component and calls <see cref="OnDestroy"/>. <see cref="IsAlive"/> stays true until <see cref="FinishDestroy"/> is called.
    /// </summary>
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
        ComponentEvents.RequestCleanup();
    }

    internal void HandleEvent(ComponentEvent e)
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
            if (_failureCounter.Add() < FailureCounter.MaxFailedFrames)
                return;
            _failureCounter = default;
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
