using Frameward.Presentation.Tests.Battle;

namespace Frameward.App.Tests.Display;

/// <summary>
/// Plays a complete game with random input and checks its display. It alternates between auto-fight, random keys
/// and pauses, because leftovers of a fight are only visible while the hero is idle.
/// </summary>
internal sealed class RandomInputWindow : HeadlessWindow
{
    /// <summary>After this step the hero fights only by itself, so that the level ends.</summary>
    private const int LastRandomStep = 4000;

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

    /// <summary>The last checked step.</summary>
    public static int LastStep { get; private set; }

    public static bool IsInBattle => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    public static void Attach(int seed)
    {
        Errors.Clear();
        MainLoop.Attach(new RandomInputWindow(seed));
    }

    public static void RunScript(string script) => GameMain.Instance!.GetLua()!.DoString(script);

    public override void Draw()
    {
        base.Draw(); // updates the poses, and with them all attached objects
        _checker.CheckFrame();
        if (!IsInBattle || DisplayChecker.IsShow || Input.Script is { IsDone: false })
            return;
        LastStep = (int)FrameSyncMgr.Instance.GetCurRunFrame;
        if (_random.Next(3) == 0)
            RunScript($"require('App.Options').set('{PickRandom(OptionNames)}', {_random.Next(2)})");
        Input.Script = InputScript.Parse("keys", string.Join('\n', CreateInputLines(usesAutoFight: LastStep > LastRandomStep)));
    }

    private string PickRandom(string[] choices) => choices[_random.Next(choices.Length)];

    /// <summary>Creates the input script for the next few seconds.</summary>
    private IEnumerable<string> CreateInputLines(bool usesAutoFight)
    {
        if (World.Find("UI/UIRoot/Rebirth/Panel/Refuse") is { } refuse && _random.Next(2) == 0)
            yield return CreateClickLine(refuse);
        bool isAuto = usesAutoFight || _random.Next(3) == 0;
        if (BattleManager.Instance.IsAutoFight != isAuto && World.Find("UI/UIRoot/BattleView/BtnAuto") is { } auto)
            yield return CreateClickLine(auto);
        if (isAuto || _random.Next(4) == 0)
        {
            yield return $"+{_random.Next(100, 400)} tap F12"; // F12 has no function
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
        if (_random.Next(20) == 0 && !BattleManager.Instance.IsSelfTrain()) // the training menu does not reopen after it was closed
            yield return "+1 tap Escape"; // auto-play resumes the game
    }

    private static string CreateClickLine(SceneObject button)
    {
        var at = button.Get<LayoutBox>()!.ScreenRect.Center;
        return FormattableString.Invariant($"+9 click {at.X} {at.Y}");
    }
}
