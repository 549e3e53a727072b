/*
 * Plays scripted key input through whole frames and compares the statuses that InputManager
 * reports with an expected sequence. Keys reach handlers in two ways: a Lua table binds them to
 * battle commands, or a handler is registered for a key directly. OnInput collects the statuses
 * for both. The last test skips the keyboard and sends commands to a running battle, where it
 * watches the hero's position.
 */
using Lua;

namespace Frameward.Game.Tests.Shell;

public sealed class InputManagerTests
{
    private readonly List<InputStatus> _receivedStatuses = [];

    private static InputManager Manager => InputManager.Instance;

    [Theory]
    [InlineData("Escape", 0.5, new[] { InputStatus.Down, InputStatus.Up })]
    [InlineData("Escape", 2.5, new[] { InputStatus.Down, InputStatus.LongPress, InputStatus.Up })]
    [InlineData("Space", 2.5, new InputStatus[0])]
    public void OnlyEscapeHotKeySendsBattleCommand(string key, double seconds, InputStatus[] expected)
    {
        Manager.InitHotKeycode(CreateHotKeyTable((key, InputCmd.BackOrSetting), (key, InputCmd.Bag)));
        // An empty table must not remove the bindings made before it.
        Manager.InitHotKeycode(CreateHotKeyTable());
        Manager.AddBattleOnKeyEvent(InputCmd.BackOrSetting, OnInput);
        // Registering the same handler again must not deliver each status twice.
        Manager.AddBattleOnKeyEvent(InputCmd.BackOrSetting, OnInput);

        PlayInput($"down {key}", seconds);
        PlayInput($"up {key}", 0.2);

        Assert.Equal(expected, _receivedStatuses);
    }

    [Fact]
    public void DisablingInputCancelsHeldKeyOnce()
    {
        Manager.InitHotKeycode(CreateHotKeyTable(("Escape", InputCmd.BackOrSetting)));
        Manager.AddBattleOnKeyEvent(InputCmd.BackOrSetting, OnInput);
        // Switches input back on while the cancellation is still being delivered. Even so, the
        // held key may be cancelled only once, and its later release must not send Up.
        Manager.AddBattleOnKeyEvent(InputCmd.BackOrSetting, (status, _, _) =>
        {
            if (status == InputStatus.Cancel)
                Manager.Active = true;
        });
        PlayInput("down Escape", 0.2);

        Manager.Active = false;
        Manager.Active = true;
        PlayInput("up Escape", 0.2);

        Assert.Equal([InputStatus.Down, InputStatus.Cancel], _receivedStatuses);
    }

    /// <summary>
    /// The +0 lines run in the same frame as the line before them, so the key changes state more
    /// than once within that frame.
    /// </summary>
    [Theory]
    [InlineData("up F2\n+0 down F2", new[] { InputStatus.Down, InputStatus.Up, InputStatus.Down })]
    [InlineData("up F2\n+0 down F2\n+0 up F2", new[] { InputStatus.Down, InputStatus.Up, InputStatus.Down, InputStatus.Up })]
    public void ReleaseAndPressInSameFrameSendBothEvents(string secondPress, InputStatus[] expected)
    {
        Manager.AddOnKeyCode(Key.F2, OnInput);
        PlayInput("down F2", 0.2);
        PlayInput(secondPress, 0.2);
        Assert.Equal(expected, _receivedStatuses);
        // In the first case this releases the key. In the second it is already up, so the last
        // status remains Up.
        PlayInput("up F2", 0.2);
        Assert.Equal(InputStatus.Up, _receivedStatuses[^1]);
    }

    [Fact]
    public void RemovedKeyHandlerReceivesNoEvents()
    {
        // Handlers registered for a key directly still receive events while the manager is
        // inactive.
        Manager.Active = false;
        Manager.AddOnKeyCode(Key.F2, OnInput);
        PlayInput("down F2", 0.2);
        // Removed while the key is held, so its release goes unrecorded. The later tap adds the
        // second Down and the only Up.
        Manager.RemoveOnKeyCode(Key.F2, OnInput);
        PlayInput("up F2", 0.2);

        Manager.AddOnKeyCode(Key.F2, OnInput);
        PlayInput("tap F2", 0.4);

        Assert.Equal([InputStatus.Down, InputStatus.Down, InputStatus.Up], _receivedStatuses);
    }

    /// <summary>
    /// Names are case-sensitive, and a number is refused although .NET enum parsing would accept
    /// it.
    /// </summary>
    [Theory]
    [InlineData("escape")]
    [InlineData("27")]
    public void InvalidHotKeyNameThrows(string name) => Assert.Throws<ArgumentException>(() => Manager.InitHotKeycode(CreateHotKeyTable((name, InputCmd.Bag))));

    [Fact]
    public void OppositeMovementKeysStopHero()
    {
        var arena = new Arena();

        int GetMoveDirection(InputCmd key, InputStatus status)
        {
            Manager.DoBattleInputCmd(key, status, 0);
            // Three steps let the command take effect before the movement is measured.
            arena.RunSteps(3);
            int before = arena.Hero.GetPosition().x;
            arena.RunSteps();
            return Math.Sign(arena.Hero.GetPosition().x - before);
        }

        // The calls run from left to right and keys stay held between them: Right moves the hero,
        // adding Left stops it, and releasing Right leaves Left in effect.
        Assert.Equal([1, 0, -1], [GetMoveDirection(InputCmd.Right, InputStatus.Down), GetMoveDirection(InputCmd.Left, InputStatus.Down),
            GetMoveDirection(InputCmd.Right, InputStatus.Up)]);
    }

    private static LuaTable CreateHotKeyTable(params (string Key, InputCmd Cmd)[] keys)
    {
        var table = new LuaTable();
        // Lua arrays start at 1, hence the shifted index.
        for (int i = 0; i < keys.Length; i++)
            table[i + 1] = new LuaTable { ["keyboardKey"] = keys[i].Key, ["type"] = (int)keys[i].Cmd };
        return table;
    }

    /// <summary>
    /// Starts the command one step into a new script and runs 20 frames per second of game time, so
    /// 0.2 s is 4 frames and 2.5 s is 50.
    /// </summary>
    private static void PlayInput(string command, double seconds)
    {
        Input.Script = InputScript.Parse("keys", "+1 " + command);
        for (int frame = 0; frame < seconds * 20; frame++)
            MainLoop.RunFrame(0.05);
    }

    private void OnInput(InputStatus status, int data, ReadOnlySpan<EventArg> args) => _receivedStatuses.Add(status);
}
