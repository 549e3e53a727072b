using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>A battle in the complete game, in which a test presses keys. Enemies stand still. All times are in display frames of 1/60 s.</summary>
public sealed class KeyboardBattle : IDisposable
{
    private const int MaxLoadingFrames = 2000;

    /// <summary>How long a press can wait until the hero can cast its skill.</summary>
    private const int MaxWaitFrames = 24;

    private const int PhaseCount = 48;

    private readonly TestSession? _session;
    private readonly NetworkProxy? _network;
    private readonly ProtocolClient? _ally;
    private int _frameCount, _framesSinceLastPress;

    /// <param name="startGame">Starts the game with the given command-line arguments.</param>
    /// <param name="latencyMs">The round-trip time to the server, or 0 for a single-player battle, whose commands are not sent to the server.</param>
    /// <param name="jitterMs">The maximum random delay of a datagram, in each direction.</param>
    /// <param name="lossPercent">The percentage of datagrams that are lost.</param>
    public KeyboardBattle(Action<string[]> startGame, string hero, int latencyMs, int jitterMs = 0, int lossPercent = 0)
    {
        if (latencyMs == 0)
        {
            startGame(["--steady", "--battle", "Causeway:" + hero]);
        }
        else
        {
            _session = new TestSession { OnTick = RunGameFrame };
            _network = new NetworkProxy(_session.Server, seed: 1) { DelayMs = latencyMs / 2, JitterMs = jitterMs, LossRate = lossPercent / 100.0 };
            startGame(["--server", _network.Address, "--battle", "CausewayDuo:" + hero]);
            RunUntil(() => _session.Server.Battles.Count > 0);
            _ally = new ProtocolClient(_session);
            _ally.EnterBattle("CausewayDuo::" + _session.Battle.Version);
            _ally.FinishLoading();
            _ally.StartFrameSync();
        }
        RunUntil(() => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle);
        FrameSyncMgr.Instance.MaxLogicMsPerUpdate = int.MaxValue; // otherwise, the result would depend on the speed of the computer
        ReactionFrames = Enumerable.Range(0, jitterMs == 0 ? 1 : 8).Max(_ => Play(90, [new KeyPress("J", 0, 5)]).Casts[0].Frame);
    }

    public static BattleHero Hero => Scene.MainActor!;
    public static BattleActor Enemy => Scene.GetAllMonster().First(monster => monster.Camp != Hero.Camp);

    /// <summary>The number of skill button commands that were executed since the start of the battle.</summary>
    public static int SkillCommandCount =>
        FrameSyncMgr.Instance.GetServerFrameList.SelectMany(frame => frame.Package).Count(command => command.Id == FRAMESYNC_CMD_ID.FreeSkill);

    /// <summary>The time from a key press until the hero casts the skill. It depends on the latency.</summary>
    public int ReactionFrames { get; }

    public bool IsOnline => _session != null;

    private static BattleScene Scene => BattleMain.Instance.BattleScene!;

    /// <summary>Resets the hero, presses the given keys, and returns what the hero does. At first, he faces right (+x), and has no cooldowns.</summary>
    /// <param name="onFrame">Called before each frame with its number, which starts at 0.</param>
    /// <param name="phase">
    /// Determines how the display frames and the logic steps of 32 ms overlap. There are 48 possibilities. By default, the attempt starts immediately.
    /// </param>
    public Attempt Play(int frames, IEnumerable<KeyPress> presses, Action<int>? onFrame = null, int? phase = null)
    {
        ResetHero();
        if (phase != null)
            RunFrames(PhaseCount - (_frameCount - phase.Value) % PhaseCount);
        List<(int Frame, string Text)> events = [.. presses.Where(press => press.Start < frames - 1)
            .SelectMany(press => ((int, string)[])[(press.Start, "down " + press.Key), (Math.Min(press.End, frames - 1), "up " + press.Key)])];
        events.Sort((a, b) => (a.Frame, b.Text).CompareTo((b.Frame, a.Text))); // "up" before "down"
        Input.Script = InputScript.Parse("keys", string.Join('\n', events.Select(e => $"{e.Frame + 1} {e.Text}")));
        _framesSinceLastPress = frames - events[^1].Frame;
        var attempt = new Attempt();
        for (int frame = 0; frame < frames; frame++)
        {
            onFrame?.Invoke(frame);
            RunFrames(1);
            attempt.AddFrame(Hero);
        }
        return attempt;
    }

    /// <summary>Makes all enemies stand still and gives them many HP. New enemies can appear during an attempt.</summary>
    public static void StopEnemies()
    {
        foreach (var monster in Scene.GetAllMonster())
        {
            monster.SetAiEnable(false);
            TestHit.SetMaxAndCurrentHp(monster, 1_000_000);
        }
    }

    /// <summary>Interrupts the connection for the given time.</summary>
    public void Disconnect(int frames)
    {
        double lossRate = _network!.LossRate;
        _network.LossRate = 1;
        RunFrames(frames);
        _network.LossRate = lossRate;
    }

    public void Dispose()
    {
        _ally?.Dispose();
        _network?.Dispose();
        _session?.Dispose();
    }

    private void ResetHero()
    {
        RunFrames(MaxWaitFrames + ReactionFrames + 4 - _framesSinceLastPress); // until the presses of the previous attempt are used or forgotten
        StopEnemies();
        Hero.SkillController.ForceBreak();
        Hero.ResetAllData();
        RunFrames(4);
        Hero.ForceClearAllSkillCD();
        BTimerManager.Instance.BTime = 0; // the battle has a time limit
    }

    private void RunFrames(int count)
    {
        for (int i = 0; i < count; i++, _frameCount++)
        {
            if (_session == null)
                MainLoop.RunFrame(1.0 / 60);
            else
                _session.RunTick();
        }
    }

    private void RunUntil(Func<bool> condition)
    {
        for (int frame = 0; !condition(); frame++)
        {
            Assert.True(frame < MaxLoadingFrames, "The battle does not start");
            RunFrames(1);
        }
    }

    private void RunGameFrame()
    {
        _network!.Relay(_session!.NowMs);
        MainLoop.RunFrame(1.0 / 60);
        _network.Relay(_session.NowMs);
        if (BattleMain.Instance.Battle?.IsBattleStart() != true)
            return;
        while (_ally!.Receive() != null)
        {
            // The server stops sending frames to a client that does not acknowledge them.
        }
    }
}

/// <summary>A key that is pressed in the frame <paramref name="Start"/> and released in the frame <paramref name="End"/>.</summary>
public readonly record struct KeyPress(string Key, int Start, int End);
