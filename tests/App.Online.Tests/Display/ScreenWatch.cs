using System.Globalization;

namespace Frameward.App.Tests.Display;

/// <summary>Compares what the player sees and hears with what the simulation says. A difference counts when it has lasted for a while.</summary>
/// <param name="faults">Gets each fault once.</param>
internal sealed partial class ScreenWatch(List<string> faults)
{
    /// <summary>The steps of a frame in which a client hurries after what it has missed: what it shows cannot keep up.</summary>
    private const int Hurry = 4;

    private const int LongestSilence = 150;

    /// <summary>Since when each doubt has lasted, and the last step that had it.</summary>
    private readonly Dictionary<string, (int Since, int Step)> _doubts = [];

    private readonly HashSet<string> _told = [];
    private BattleScene _scene = null!;
    private Camera _camera = null!;
    private int _step, _room, _stillFrames;

    /// <summary>The battle is replayed or watched.</summary>
    public static bool IsShow => BattleManager.Instance.IsRecordEntrance() || FrameSyncMgr.Instance.WatchBattle;

    private static int Now => Content.StepTime();

    /// <summary>Whenever a frame is drawn.</summary>
    public void Look()
    {
        int step = (int)FrameSyncMgr.Instance.GetCurRunFrame;
        bool hurries = step < _step || step > _step + Hurry;
        LookForFlashes(hurries);
        if (BattleMain.Instance is not { Battle: { } battle, BattleScene: { } scene, BattleLevel.IsSceneTransfer: false }
            || battle.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle || BattleView.Camera.MainCamera is not { } camera)
            return;
        _stillFrames = step == _step && !IsShow && !BattleManager.Instance.IsSendFinishBattle() ? _stillFrames + 1 : 0;
        if (_stillFrames > LongestSilence && World.Find("UI/UIRoot/Waiting/Line") is not { Active: true })
            Tell("the fight stands still without a word");
        if (step == _step)
            return;
        if (hurries || scene.ID != _room || Clock.TimeScale > 1)
        {
            _doubts.Clear();
            _resting.Clear();
        }
        (_scene, _camera, _room, _step) = (scene, camera, scene.ID, step);
        LookAtPicture();
        foreach (var actor in Actors())
            LookAt(actor);
        if (World.Find("UI/UIRoot/BattleUIOrnament/Top") is { ActiveInScene: true } top)
            LookAtTop(top);
        // In a team the corner passes on.
        if (scene.MainActor is { } own && (!ClientPlayer.IsPvp || own.IsAlive() && scene.GetAllHeros().Contains(own))
            && World.Find("UI/UIRoot/BattleView") is { } view)
            LookAtControls(own, view);
        foreach (var (fault, _) in _doubts.Where(doubt => doubt.Value.Step != step).ToList())
            _doubts.Remove(fault);
    }

    private static string Text(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);
    private static bool IsNear(float a, float b, float most = 0.03f) => MathF.Abs(a - b) <= most;
    private static float Share(double part, double whole) => whole < 1 ? 0 : (float)Math.Clamp(part / whole, 0, 1);
    private static float Amount(SceneObject part, string path) => Math.Clamp(part.Find(path)!.Get<Image>()!.FillAmount, 0, 1);

    private IEnumerable<BattleActor> Actors() => _scene.GetAllHeros().Concat<BattleActor>(_scene.GetAllMonster())
        .Concat(_scene.GetAllHeros().Select(hero => hero.BattlePet).OfType<BattleActor>());

    /// <param name="fault">The same text each time; the numbers may change.</param>
    /// <param name="patience">The ms for which it may be otherwise.</param>
    private void Expect(bool holds, string fault, int patience = 700, string numbers = "")
    {
        if (holds)
            return;
        int since = _doubts.TryGetValue(fault, out var doubt) ? doubt.Since : Now;
        _doubts[fault] = (since, _step);
        if (Now - since >= patience)
            Tell(fault, numbers);
    }

    private void Tell(string fault, string numbers = "")
    {
        if (_told.Add(fault))
            faults.Add($"Step {_step}: {fault} {numbers}");
    }
}
