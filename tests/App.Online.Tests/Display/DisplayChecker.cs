using System.Globalization;

namespace Frameward.App.Tests.Display;

/// <summary>Checks that the visuals and audio match the simulation. Brief differences are ignored.</summary>
/// <param name="errors">Receives all errors. Each error is added only once.</param>
internal sealed partial class DisplayChecker(List<string> errors)
{
    /// <summary>If a frame runs more logic steps than this, the client is catching up.</summary>
    private const int CatchUpStepThreshold = 4;

    private const int MaxFramesWithoutStep = 150;

    /// <summary>Current display errors, with their start time in ms and the last step in which they were detected.</summary>
    private readonly Dictionary<string, (int Since, int Step)> _pendingErrors = [];

    private readonly HashSet<string> _reportedErrors = [];
    private BattleScene _scene = null!;
    private Camera _camera = null!;
    private int _step, _roomId, _framesWithoutStep;

    /// <summary>Whether the client is playing a replay or spectating another player's battle.</summary>
    public static bool IsShow => BattleManager.Instance.IsRecordEntrance() || FrameSyncMgr.Instance.WatchBattle;

    private static int ElapsedSimulationMs => GameApi.GetElapsedSimulationMs();

    /// <summary>Checks the current frame. Must be called each time a frame is drawn.</summary>
    public void CheckFrame()
    {
        int step = (int)FrameSyncMgr.Instance.GetCurRunFrame;
        bool isCatchingUp = step < _step || step > _step + CatchUpStepThreshold;
        CheckForFlickering(isCatchingUp);
        if (BattleMain.Instance is not { Battle: { } battle, BattleScene: { } scene, BattleLevel.IsSceneTransfer: false }
            || battle.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle || BattleView.Camera.MainCamera is not { } camera)
            return;
        _framesWithoutStep = step == _step && !IsShow && !BattleManager.Instance.IsSendFinishBattle() ? _framesWithoutStep + 1 : 0;
        if (_framesWithoutStep > MaxFramesWithoutStep && World.Find("UI/UIRoot/Waiting/Line") is not { Active: true })
            ReportError("the battle has stopped without showing a reason");
        if (step == _step)
            return;
        if (isCatchingUp || scene.ID != _roomId || Clock.TimeScale > 1)
        {
            _pendingErrors.Clear();
            _lastActivityByActor.Clear();
        }
        (_scene, _camera, _roomId, _step) = (scene, camera, scene.ID, step);
        CheckCameraAndMusic();
        foreach (var actor in GetActors())
            CheckActor(actor);
        if (World.Find("UI/UIRoot/BattleUIOrnament/Top") is { ActiveInScene: true } top)
            CheckBattleOverlay(top);
        // In PvP, skip the local hero if it is dead, because the controls may already show the team's next hero.
        if (scene.MainActor is { } localHero && (!ClientPlayer.IsPvp || localHero.IsAlive() && scene.GetAllHeros().Contains(localHero))
            && World.Find("UI/UIRoot/BattleView") is { } view)
            CheckLocalHeroUi(localHero, view);
        foreach (var (error, _) in _pendingErrors.Where(pendingError => pendingError.Value.Step != step).ToList())
            _pendingErrors.Remove(error);
    }

    private static string Format(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);
    private static bool IsNear(float a, float b, float tolerance = 0.03f) => MathF.Abs(a - b) <= tolerance;
    private static float GetFraction(double part, double parent) => parent < 1 ? 0 : (float)Math.Clamp(part / parent, 0, 1);
    private static float GetFillAmount(SceneObject part, string path) => Math.Clamp(part.Find(path)!.Get<Image>()!.FillAmount, 0, 1);

    private IEnumerable<BattleActor> GetActors() => _scene.GetAllHeros().Concat<BattleActor>(_scene.GetAllMonster())
        .Concat(_scene.GetAllHeros().Select(hero => hero.BattlePet).OfType<BattleActor>());

    /// <param name="error">The error message. Must not contain values that change from frame to frame. Pass such values in <paramref name="numbers"/>.</param>
    /// <param name="toleranceMs">How long the error must persist before it is reported, in ms.</param>
    private void Check(bool isCorrect, string error, int toleranceMs = 700, string numbers = "")
    {
        if (isCorrect)
            return;
        int since = _pendingErrors.TryGetValue(error, out var pendingError) ? pendingError.Since : ElapsedSimulationMs;
        _pendingErrors[error] = (since, _step);
        if (ElapsedSimulationMs - since >= toleranceMs)
            ReportError(error, numbers);
    }

    private void ReportError(string error, string numbers = "")
    {
        if (_reportedErrors.Add(error))
            errors.Add($"Step {_step}: {error} {numbers}");
    }
}
