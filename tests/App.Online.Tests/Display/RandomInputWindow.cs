using Frameward.Presentation.Tests.Battle;

namespace Frameward.App.Tests.Display;

/// <summary>Plays the game with random input and checks the display in every frame.</summary>
internal sealed class RandomInputWindow : FakeWindow
{
    /// <summary>The last step with random input. Afterwards, the hero fights automatically to finish the level.</summary>
    private const int LastRandomInputStep = 4000;

    private static readonly string[] MoveKeys = ["A", "D", "D", "W", "S"], SkillKeys = ["J", "J", "J", "U", "I", "O", "L", "K", "K", "H"];

    private static readonly string[] OptionNames =
    [
        "IsShowSelf2Awake2dAnimation", "IsShowSelfBattleEff", "IsShowSelfPet", "IsShowSelfSummons", "IsShowSelfCameraShake",
        "IsShowFriendBattleEff", "IsShowFriendPet", "IsShowFriendSummons",
    ];

    private readonly Random _random;
    private readonly DisplayChecker _checker = new(Errors);

    private RandomInputWindow(int seed)
    {
        _random = new Random(seed);
        Size = (_random.Next(600, 1600), _random.Next(600, 900));
    }

    public static List<string> Errors { get; } = [];

    /// <summary>The last logic step that was checked.</summary>
    public static int LastCheckedStep { get; private set; }

    public static bool IsInBattle => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    public static void Attach(int seed)
    {
        Errors.Clear();
        MainLoop.Attach(new RandomInputWindow(seed));
    }

    public static void RunScript(string script) => GameMain.Instance!.GetLua()!.DoString(script);

    public override void Draw()
    {
        base.Draw(); // updates the poses of all models and the objects attached to them
        _checker.CheckFrame();
        if (!IsInBattle)
            return;
        LastCheckedStep = (int)FrameSyncMgr.Instance.GetCurRunFrame;
        if (DisplayChecker.IsShow || Input.Script is { IsDone: false })
            return;
        if (_random.Next(3) == 0)
            RunScript($"require('App.Options').set('{PickRandom(OptionNames)}', {_random.Next(2)})");
        Input.Script = InputScript.Parse("keys", string.Join('\n', CreateInputCommands(usesAutoFight: LastCheckedStep > LastRandomInputStep)));
    }

    private string PickRandom(string[] choices) => choices[_random.Next(choices.Length)];

    /// <summary>Creates a random input script for the next few seconds.</summary>
    private IEnumerable<string> CreateInputCommands(bool usesAutoFight)
    {
        if (World.Find("UI/UIRoot/Rebirth/Panel/Refuse") is { } refuse && _random.Next(2) == 0)
            yield return CreateClickCommand(refuse);
        bool isAuto = usesAutoFight || _random.Next(3) == 0;
        if (BattleManager.Instance.IsAutoFight != isAuto && World.Find("UI/UIRoot/BattleView/BtnAuto") is { } auto)
            yield return CreateClickCommand(auto);
        if (isAuto || _random.Next(4) == 0)
        {
            yield return $"+{_random.Next(100, 400)} tap F12"; // F12 has no function, so this only waits
            yield break;
        }
        string moveKey = PickRandom(MoveKeys);
        yield return "+1 down " + moveKey;
        for (int remainingPresses = _random.Next(12); remainingPresses > 0; remainingPresses--)
        {
            string skill = PickRandom(SkillKeys);
            yield return $"+{_random.Next(1, 20)} down {skill}";
            yield return $"+{(_random.Next(3) == 0 ? _random.Next(10, 90) : 3)} up {skill}";
        }
        yield return $"+{_random.Next(30)} up {moveKey}";
        if (_random.Next(20) == 0 && !BattleManager.Instance.IsSelfTrain()) // the training menu cannot be reopened
            yield return "+1 tap Escape"; // opens the pause menu, which is then closed automatically
    }

    private static string CreateClickCommand(SceneObject button)
    {
        var at = button.Get<LayoutBox>()!.ScreenRect.Center;
        return FormattableString.Invariant($"+9 click {at.X} {at.Y}");
    }
}
