using System.Text;

namespace Frameward.App.Tests.Soak;

/// <summary>Records every step of a battle. Logs an error if a unit or the level is stuck.</summary>
public sealed class BattleMonitor : IBattleLogic
{
    private const int MaxStepsInSameState = 30_000 / Arena.StepMs, MaxStepsWithoutDamage = 90_000 / Arena.StepMs, MaxDisabledAiSteps = 5_000 / Arena.StepMs;

    /// <summary>Whether to store only checksums to save memory. To debug a mismatch, rerun the battle without SOAK_TALLY.</summary>
    private static readonly bool RecordOnlyChecksums = Environment.GetEnvironmentVariable("SOAK_TALLY") != null;

    private readonly FrameSyncMgr _frameSync = FrameSyncMgr.Instance;
    private readonly IBattleLogic _battle = FrameSyncMgr.Instance.m_BattleLogic!;
    private readonly Dictionary<BattleActor, (ACTION_STATE State, int Hp, int Since)> _lastSeenStateByActor = [];
    private readonly Dictionary<BattleMonster, int> _stepsWithoutAiByMonster = [];
    private readonly IdleDetector _idleDetector;
    private readonly RandomPlayer? _player;
    private readonly MovementChecker _movementChecker;

    private int _lastDamageStep;

    /// <param name="player">The bot that plays the battle with random input, or null for a replay.</param>
    /// <param name="maxRoundTripMs">The maximum round-trip time of a command to the server, in ms. The checks allow for this delay.</param>
    public BattleMonitor(RandomPlayer? player, int maxRoundTripMs = 0)
    {
        Assert.Equal(0u, FrameSyncMgr.Instance.GetCurRunFrame);
        (_player, FrameSyncMgr.Instance.m_BattleLogic) = (player, this);
        int delayMs = 3 * maxRoundTripMs; // lost packets must be resent
        _idleDetector = new() { MaxIdleMs = 5_000 + delayMs };
        _movementChecker = new()
        {
            // In server battles, stick input takes effect later if packets are delayed or lost.
            MaxInputDelaySteps = FrameSyncMgr.Instance.SyncMode == FRAMESYNC_MODE.ServerFrameSync
                ? 60 + delayMs / Arena.StepMs : MovementChecker.DefaultMaxViolationSteps,
            MaxStepDistance = 8000, // the length of the fastest dash in the sample game
        };
    }

    public BattleTrace Trace { get; init; } = new();

    /// <summary>The number of the last step to record.</summary>
    public int LastStepToRecord { get; init; } = int.MaxValue;

    public bool IsFinished => _frameSync.FinishRequestedAtFrame != null || Trace.Count == LastStepToRecord;

    public void UpdateGraphic(int delta, float lerpValue) => _battle.UpdateGraphic(delta, lerpValue);
    public void UpdateLateGraphic(int delta) => _battle.UpdateLateGraphic(delta);
    public void Dispose() => _battle.Dispose();

    public void UpdateLogic(int delta)
    {
        _battle.UpdateLogic(delta);
        if (IsFinished)
            return;

        var scene = BattleMain.Instance.BattleScene!;
        if (RecordOnlyChecksums)
            Trace.Add(Encoding.UTF8.GetBytes($$"""{"checksum of the step before":"{{FrameSyncMgr.Instance.LastChecksum}}"}"""));
        else
            Trace.Add(scene);
        if (_player == null)
            return;
        foreach (var actor in scene.GetAllHeros().Concat<BattleActor>(scene.GetAllMonster()))
            CheckForStuckActor(actor);
        foreach (var monster in scene.GetAllMonster())
            CheckForDisabledAi(monster);
        foreach (string error in _movementChecker.UpdateAndFindErrors(scene))
            Log.Error($"Step {Trace.Count}: {error}");
        if (_idleDetector.UpdateAndDescribeIdleUnit(scene) is { } idler)
            Log.Error($"Step {Trace.Count}: {idler}");
        if (_player.CanStartRandomInput)
            _lastDamageStep = Trace.Count;
        if (Trace.Count - _lastDamageStep == MaxStepsWithoutDamage)
        {
            var remaining = _lastSeenStateByActor.Keys.Where(actor => actor.IsExist()).Select(Describe);
            Log.Error($"Step {Trace.Count}: room {scene.ID} does not finish: {string.Join(", ", remaining)}");
        }
    }

    private static string Describe(BattleActor actor) =>
        $"{(actor as BattleMonster)?.monsterData.config.name ?? "hero"} {actor.EntityIndex} {actor.GetCurActionStateId()} at {actor.GetPosition()}";

    /// <summary>
    /// Logs an error if a monster's AI stays disabled for too long during a fight. Monsters that spawn with their AI disabled are ignored until the next
    /// dialogue closes, because closing a dialogue enables the AI of all monsters.
    /// </summary>
    private void CheckForDisabledAi(BattleMonster monster)
    {
        var flow = BattleMain.Instance.Battle!.GetBattleFlow();
        if (monster.AIEnable || flow == BATTLE_FLOW_TYPE.Talking)
            _stepsWithoutAiByMonster[monster] = 0;
        else if (flow == BATTLE_FLOW_TYPE.Battle && monster.IsAlive() && !monster.IsReadyDead()
            && _stepsWithoutAiByMonster.TryGetValue(monster, out int steps)
            && (_stepsWithoutAiByMonster[monster] = steps + 1) == MaxDisabledAiSteps)
            Log.Error($"Step {Trace.Count}: AI is disabled without a dialogue: {Describe(monster)}");
    }

    private void CheckForStuckActor(BattleActor actor)
    {
        var (state, hp) = (actor.GetCurActionStateId(), actor.UnitData.Attr!.HP);
        var (lastState, lastHp, since) = _lastSeenStateByActor.GetValueOrDefault(actor);
        if (hp < lastHp)
            _lastDamageStep = Trace.Count;
        if (state != lastState || state is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run or ACTION_STATE.Dead)
            since = Trace.Count;
        if (Trace.Count - since == MaxStepsInSameState)
            Log.Error($"Step {Trace.Count}: stuck since step {since}: {Describe(actor)}");
        _lastSeenStateByActor[actor] = (state, hp, since);
    }
}
