using Lua;

namespace Frameward.Game.Tests.Shell;

public sealed class InputManagerTests
{
    private readonly List<InputStatus> _heard = [];

    private static InputManager Manager => InputManager.Instance;

    [Theory]
    [InlineData("Escape", 0.5, new[] { InputStatus.Down, InputStatus.Up })]
    [InlineData("Escape", 2.5, new[] { InputStatus.Down, InputStatus.LongPress, InputStatus.Up })]
    [InlineData("Space", 2.5, new InputStatus[0])]
    public void OfTheHotKeysEscapeReachesTheBattle(string key, double seconds, InputStatus[] expected)
    {
        Manager.InitHotKeycode(HotKeys((key, InputCmd.BackOrSetting), (key, InputCmd.Bag)));
        Manager.InitHotKeycode(HotKeys());
        Manager.AddBattleOnKeyEvent(InputCmd.BackOrSetting, Hear);
        Manager.AddBattleOnKeyEvent(InputCmd.BackOrSetting, Hear);

        Play($"down {key}", seconds);
        Play($"up {key}", 0.2);

        Assert.Equal(expected, _heard);
    }

    [Fact]
    public void SwitchingInputOffCancelsAHeldKeyOnce()
    {
        Manager.InitHotKeycode(HotKeys(("Escape", InputCmd.BackOrSetting)));
        Manager.AddBattleOnKeyEvent(InputCmd.BackOrSetting, Hear);
        Manager.AddBattleOnKeyEvent(InputCmd.BackOrSetting, (status, _, _) =>
        {
            if (status == InputStatus.Cancel)
                Manager.Active = true;
        });
        Play("down Escape", 0.2);

        Manager.Active = false;
        Manager.Active = true;
        Play("up Escape", 0.2);

        Assert.Equal([InputStatus.Down, InputStatus.Cancel], _heard);
    }

    [Fact]
    public void KeyReleasedAndPressedWithinOneFrameIsPressedTwice()
    {
        Manager.AddOnKeyCode(Key.F2, Hear);
        Play("down F2", 0.2);
        Play("up F2\n+0 down F2", 0.2);
        Assert.Equal([InputStatus.Down, InputStatus.Up, InputStatus.Down], _heard);
        Play("up F2", 0.2);
        Assert.Equal(InputStatus.Up, _heard[^1]);
    }

    [Fact]
    public void AHandlerOfOneKeyHearsItUntilItLeavesAndAgainWhenItComesBack()
    {
        Manager.Active = false;
        Manager.AddOnKeyCode(Key.F2, Hear);
        Play("down F2", 0.2);
        Manager.RemoveOnKeyCode(Key.F2, Hear);
        Play("up F2", 0.2);

        Manager.AddOnKeyCode(Key.F2, Hear);
        Play("tap F2", 0.4);

        Assert.Equal([InputStatus.Down, InputStatus.Down, InputStatus.Up], _heard);
    }

    [Theory]
    [InlineData("escape")]
    [InlineData("27")]
    public void ANameThatIsNoKeysIsAnError(string name) => Assert.Throws<ArgumentException>(() => Manager.InitHotKeycode(HotKeys((name, InputCmd.Bag))));

    [Fact]
    public void OpposedMovementKeysStopTheHero()
    {
        var arena = new Arena();

        int Way(InputCmd key, InputStatus status)
        {
            Manager.DoBattleInputCmd(key, status, 0);
            arena.Steps(3);
            int before = arena.Hero.GetPosition().x;
            arena.Steps();
            return Math.Sign(arena.Hero.GetPosition().x - before);
        }

        Assert.Equal([1, 0, -1], [Way(InputCmd.Right, InputStatus.Down), Way(InputCmd.Left, InputStatus.Down), Way(InputCmd.Right, InputStatus.Up)]);
    }

    private static LuaTable HotKeys(params (string Key, InputCmd Cmd)[] keys)
    {
        var table = new LuaTable();
        for (int i = 0; i < keys.Length; i++)
            table[i + 1] = new LuaTable { ["keyboardKey"] = keys[i].Key, ["type"] = (int)keys[i].Cmd };
        return table;
    }

    private static void Play(string command, double seconds)
    {
        Input.Script = InputScript.Parse("keys", "+1 " + command);
        for (int frame = 0; frame < seconds * 20; frame++)
            MainLoop.RunFrame(0.05);
    }

    private void Hear(InputStatus status, int data, ReadOnlySpan<EventArg> args) => _heard.Add(status);
}
