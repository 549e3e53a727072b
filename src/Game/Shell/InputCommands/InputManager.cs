using Frameward.Game.Shell.LuaHost;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.InputCommands;

/// <summary>Where the player's commands meet the handlers of its hero, and where keys are watched for those who ask.</summary>
public sealed class InputManager : MonoSingleton<InputManager>
{
    /// <summary>Seconds after which a held key counts as pressed long.</summary>
    public const float LONG_PRESS_THRESHOLD = 1;

    private readonly Dictionary<InputCmd, List<InputActionDelegate>> battleCmdActions = [];
    private readonly OrderedMap<Key, InputCmd> keycodeCmds = new(); // the hot keys, in the order in which they are polled
    private readonly OrderedMap<Key, InputActionDelegate> keycodes = new();
    private readonly OrderedMap<Key, InputActivationCache> downCache = new();
    private bool active = true;

    /// <summary>Whether commands reach the battle. Setting it, to either value, cancels the keys that are held.</summary>
    public bool Active
    {
        get => active;
        set
        {
            ClearDownCache();
            active = value;
        }
    }

    // All that the player may touch while the guide leads it
    public SceneObject? GuideInteractiveObj { get; private set; }
    public SceneObject? GuideJumpBtn { get; private set; }

    public void SetGuideFilterObj(SceneObject? go) => GuideInteractiveObj = go;
    public void ClearGuideFilterObj() => GuideInteractiveObj = null;
    public void SetGuideJumpBtn(SceneObject? go) => GuideJumpBtn = go;
    public bool CheckGuideInteractive(SceneObject? go) => IsSameObject(go, GuideInteractiveObj) || IsSameObject(go, GuideJumpBtn);

    /// <summary>Takes the hot keys from a list of { keyboardKey, type }; an empty list leaves them as they are. A key keeps its first command.</summary>
    /// <exception cref="ArgumentException">A name is no key's.</exception>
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

    /// <summary>Hands a command to its handlers. One that is added meanwhile hears it too; one that leaves makes the next miss it.</summary>
    /// <remarks>What is let go is always heard: the hero would go on as if it were held once commands reach the battle again.</remarks>
    public void DoBattleInputCmd(InputCmd cmd, InputStatus status, int angle, params ReadOnlySpan<EventArg> args)
    {
        if (!active && status is not (InputStatus.Up or InputStatus.Cancel) || !battleCmdActions.TryGetValue(cmd, out var actions))
            return;
        for (int i = 0; i < actions.Count; i++)
            actions[i](status, angle, args);
    }

    /// <summary>Lets a handler hear one key, hot or not, also while commands do not reach the battle.</summary>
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

    /// <summary>Cancels the keys that are held: their release will not be told.</summary>
    public void ClearDownCache()
    {
        // Each key leaves before it is told, since its handlers may cancel in turn.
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

    // An object that was destroyed is as good as none.
    private static bool IsSameObject(SceneObject? a, SceneObject? b) => a == b || !a.Exists() && !b.Exists();

    private void PollKey(Key key)
    {
        bool isUp = Input.IsKeyReleased(key), isHeld = Input.IsKeyDown(key);
        // A key that went up in this frame and is held was pressed again.
        if (isUp && isHeld)
            Release(key);
        if (Input.IsKeyPressed(key) && !downCache.ContainsKey(key))
        {
            downCache.Add(key, new InputActivationCache(key));
            ResponseAction(key, InputStatus.Down);
        }
        if (isUp && !isHeld)
            Release(key);
    }

    private void Release(Key key)
    {
        if (downCache.Remove(key))
            ResponseAction(key, InputStatus.Up);
    }

    /// <summary>Tells of one long press a frame at most.</summary>
    private void UpdateHeldKeys()
    {
        foreach (var (key, held) in downCache)
        {
            // A key that nobody watches any more would never be seen to go up, and its next press would be lost.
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

    // Of the hot keys only Escape, which is also the back button of a phone, is passed on.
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

/// <summary>A key that is held.</summary>
public sealed class InputActivationCache(Key key)
{
    public readonly Key keycode = key;
    public float activationTime; // seconds
    public bool responsed; // its long press was told
}
