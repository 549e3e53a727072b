using Frameward.Presentation.Tests.Battle;

namespace Frameward.App.Tests.Display;

/// <summary>
/// Somebody before the window of a whole game that can play by itself. Now it lets the hero fight, now it takes over, by random keys,
/// and now it rests: only then can be seen what a fight has left.
/// </summary>
internal sealed class Gamer : Watcher
{
    /// <summary>From this step on the hero is left to itself, so that the level comes to its end.</summary>
    private const int LastWildStep = 4000;

    private static readonly string[] Ways = ["A", "D", "D", "W", "S"], Skills = ["J", "J", "J", "U", "I", "O", "L", "K", "K", "H"];

    private static readonly string[] Options =
    [
        "IsShowSelf2Awake2dAnimation", "IsShowSelfBattleEff", "IsShowSelfPet", "IsShowSelfSummons", "IsShowSelfCameraShake",
        "IsShowFriendBattleEff", "IsShowFriendPet", "IsShowFriendSummons",
    ];

    private readonly Random _dice;
    private readonly ScreenWatch _watch = new(Faults);

    private Gamer(int seed)
    {
        _dice = new Random(seed);
        Size = (_dice.Next(600, 1600), _dice.Next(600, 900));
    }

    public static List<string> Faults { get; } = [];

    /// <summary>The last step that was seen.</summary>
    public static int Step { get; private set; }

    public static bool IsFighting => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    public static void Sit(int seed)
    {
        Faults.Clear();
        MainLoop.Attach(new Gamer(seed));
    }

    public static void Run(string script) => GameMain.Instance!.GetLua()!.DoString(script);

    public override void Draw()
    {
        base.Draw(); // poses the figures, and so moves what hangs on them
        _watch.Look();
        if (!IsFighting || ScreenWatch.IsShow || Input.Script is { IsDone: false })
            return;
        Step = (int)FrameSyncMgr.Instance.GetCurRunFrame;
        if (_dice.Next(3) == 0)
            Run($"require('App.Options').set('{OneOf(Options)}', {_dice.Next(2)})");
        Input.Script = InputScript.Parse("keys", string.Join('\n', Spell(isCalm: Step > LastWildStep)));
    }

    private string OneOf(string[] choices) => choices[_dice.Next(choices.Length)];

    /// <summary>What the hands do for the next seconds.</summary>
    private IEnumerable<string> Spell(bool isCalm)
    {
        if (World.Find("UI/UIRoot/Rebirth/Panel/Refuse") is { } refuse && _dice.Next(2) == 0)
            yield return Click(refuse);
        bool isAuto = isCalm || _dice.Next(3) == 0;
        if (BattleManager.Instance.IsAutoFight != isAuto && World.Find("UI/UIRoot/BattleView/BtnAuto") is { } auto)
            yield return Click(auto);
        if (isAuto || _dice.Next(4) == 0)
        {
            yield return $"+{_dice.Next(100, 400)} tap F12"; // which does nothing
            yield break;
        }
        string way = OneOf(Ways);
        yield return "+1 down " + way;
        for (int presses = _dice.Next(12); presses > 0; presses--)
        {
            string skill = OneOf(Skills);
            yield return $"+{_dice.Next(1, 20)} down {skill}";
            yield return $"+{(_dice.Next(3) == 0 ? _dice.Next(10, 90) : 3)} up {skill}";
        }
        yield return $"+{_dice.Next(30)} up {way}";
        if (_dice.Next(20) == 0 && !BattleManager.Instance.IsSelfTrain()) // who closes the choice of a training is not asked again
            yield return "+1 tap Escape"; // the game goes on by itself
    }

    private static string Click(SceneObject button)
    {
        var at = button.Get<LayoutBox>()!.ScreenRect.Center;
        return FormattableString.Invariant($"+9 click {at.X} {at.Y}");
    }
}
