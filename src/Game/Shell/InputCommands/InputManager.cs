using Frameward.Game.Shell.LuaHost;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.InputCommands;

/// <summary>Passes input commands to the handlers of the player's hero, and keyboard events to registered listeners.</summary>
public sealed class InputManager : MonoSingleton<InputManager>
{
    /// <summary>The time in seconds after which a held key counts as a long press.</summary>
    public const float LONG_PRESS_THRESHOLD = 1;

    private readonly Dictionary<InputCmd, List<InputActionDelegate>> battleCmdActions = [];
    private readonly OrderedMap<Key, InputCmd> keycodeCmds = new(); // hot keys in the order in which they are polled
    private readonly OrderedMap<Key, InputActionDelegate> keycodes = new();
    private readonly OrderedMap<Key, InputActivationCache> downCache = new();
    private bool active = true;

    /// <summary>Whether the player can control the hero. Setting this property, even to its current value, releases all held keys.</summary>
    public bool Active
    {
        get => active;
        set
        {
            ClearDownCache();
            active = value;
        }
    }

    // While a tutorial restricts the input, only this object and GuideJumpBtn can be clicked.
    public SceneObject? GuideInteractiveObj { get; private set; }
    public SceneObject? GuideJumpBtn { get; private set; }

    public void SetGuideFilterObj(SceneObject? go) => GuideInteractiveObj = go;
    public void ClearGuideFilterObj() => GuideInteractiveObj = null;
    public void SetGuideJumpBtn(SceneObject? go) => GuideJumpBtn = go;
    public bool CheckGuideInteractive(SceneObject? go) => IsSameObject(go, GuideInteractiveObj) || IsSameObject(go, GuideJumpBtn);

    /// <summary>
    /// Sets the hot keys from a list of { keyboardKey = key name, type = <see cref="InputCmd"/> }. Only the command for Escape is ever triggered. An empty list
    /// does not change the hot keys.
    /// </summary>
    /// <exception cref="ArgumentException">The list contains an unknown key name.</exception>
    public void InitHotKeycode(LuaTable table)
    {
        GuideInteractiveObj = null;
        if (table.ArrayLength <= 0)
            return;
        keycodeCmds.Clear();
        for (int i = 1; i <= table.ArrayLength; i++)
        {
            if (!table[i].TryRead(out LuaTable entry) || !entry["keyboardKey"].TryRead(out string name) || name == "")
                continue;
            if (!Enum.IsDefined(typeof(Key), name))
                throw new ArgumentException($"There is no key named \"{name}\".");
            keycodeCmds.TryAdd(Enum.Parse<Key>(name), entry["type"].TryRead(out int cmd) ? (InputCmd)cmd : InputCmd.None);
        }
    }

    public void AddBattleOnKeyEvent(InputCmd cmd, InputActionDelegate action)
    {
        if (!battleCmdActions.TryGetValue(cmd, out var actions))
            battleCmdActions.Add(cmd, actions = []);
        if (!actions.Contains(action))
            actions.Add(action);
    }

    public void RemoveBattleOnKeyEvent(InputCmd cmd, InputActionDelegate action) => battleCmdActions.GetValueOrDefault(cmd)?.Remove(action);

    /// <summary>
    /// Calls all handlers of an input command. While <see cref="Active"/> is false, only key releases and cancellations are passed on, so that hold actions can
    /// still end.
    /// </summary>
    public void DoBattleInputCmd(InputCmd cmd, InputStatus status, int angle, params ReadOnlySpan<EventArg> args)
    {
        if (!active && status is not (InputStatus.Up or InputStatus.Cancel) || !battleCmdActions.TryGetValue(cmd, out var actions))
            return;
        // Handlers may add or remove handlers during this loop. If a handler removes itself, the next handler is skipped.
        for (int i = 0; i < actions.Count; i++)
            actions[i](status, angle, args);
    }

    /// <summary>Adds a handler for a key. The handler is called even while <see cref="Active"/> is false.</summary>
    public void AddOnKeyCode(Key key, InputActionDelegate action) => keycodes[key] = keycodes.TryGetValue(key, out var others) ? others + action : action;

    public void RemoveOnKeyCode(Key key, InputActionDelegate action)
    {
        if (!keycodes.TryGetValue(key, out var actions))
            return;
        if (actions - action is { } remaining)
            keycodes[key] = remaining;
        else
            keycodes.Remove(key);
    }

    /// <summary>Cancels all held keys. Their handlers receive the status Cancel instead of Up.</summary>
    public void ClearDownCache()
    {
        // Remove each key before calling its handlers, because a handler may call this method again.
        foreach (var (key, _) in downCache)
            if (downCache.Remove(key))
                ResponseAction(key, InputStatus.Cancel);
    }

    public override void Dispose()
    {
        GuideInteractiveObj = GuideJumpBtn = null;
        battleCmdActions.Clear();
        keycodeCmds.Clear();
        keycodes.Clear();
        downCache.Clear();
        base.Dispose();
    }

    protected override void OnUpdate()
    {
        foreach (var (key, _) in keycodeCmds)
            PollKey(key);
        foreach (var (key, _) in keycodes)
            if (!keycodeCmds.ContainsKey(key))
                PollKey(key);
        UpdateHeldKeys();
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused)
            ClearDownCache();
    }

    // Treats destroyed objects as null.
    private static bool IsSameObject(SceneObject? a, SceneObject? b) => a == b || !a.Exists() && !b.Exists();

    private void PollKey(Key key)
    {
        if (Input.IsKeyPressed(key))
        {
            Release(key); // if the key was already held, it was released and pressed again within one frame
            downCache.Add(key, new InputActivationCache(key));
            ResponseAction(key, InputStatus.Down);
        }
        if (Input.IsKeyReleased(key) && !Input.IsKeyDown(key))
            Release(key);
    }

    private void Release(Key key)
    {
        if (downCache.Remove(key))
            ResponseAction(key, InputStatus.Up);
    }

    /// <summary>Updates the hold times and reports at most one long press per frame.</summary>
    private void UpdateHeldKeys()
    {
        foreach (var (key, held) in downCache)
        {
            // Forget held keys that no longer have handlers. They are not polled, so their release would never be detected.
            if (!keycodeCmds.ContainsKey(key) && !keycodes.ContainsKey(key))
                downCache.Remove(key);
            if (held.responsed)
                continue;
            held.activationTime += Clock.DeltaTime;
            if (held.activationTime < LONG_PRESS_THRESHOLD)
                continue;
            held.responsed = true;
            ResponseAction(held.keycode, InputStatus.LongPress);
            return;
        }
    }

    // Calls the handlers for a key. Escape (the back button on phones) also triggers the input command that is assigned to it.
    private void ResponseAction(Key key, InputStatus status)
    {
        if (key == Key.Escape && keycodeCmds.TryGetValue(key, out var cmd))
        {
            GameLuaBridge.ReceiveKeycodeEvent(cmd, status);
            DoBattleInputCmd(cmd, status, 0);
        }
        if (keycodes.TryGetValue(key, out var actions))
            actions(status, 0, []);
    }
}

/// <summary>The state of a held key.</summary>
public sealed class InputActivationCache(Key key)
{
    public readonly Key keycode = key;
    public float activationTime; // in seconds
    public bool responsed; // the long press was reported
}
