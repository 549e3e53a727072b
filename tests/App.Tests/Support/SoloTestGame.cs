using System.Runtime.CompilerServices;
using Frameward.App.Tests.Online;
using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Levels;

/// <summary>
/// Plays single-player battles on a local server, with one logic step per frame. Records calls to scripted views instead of opening the views.
/// </summary>
public sealed class SoloTestGame : IDisposable
{
    private const int PlayerResponseIntervalFrames = 8;

    /// <summary>The gift that heals the heroes after each stage of an endless battle.</summary>
    private const int MendingBuffId = 1082;

    private const string LuaBridgeCallRecorderScript = """
        for name in ([[EnterBattleScene ShowDialogView ShowGuideTip SendToOpenViewWithArgs PickUpItem ShowErrorPop ShowTipIfLayerIsClear GiveUpBattle]]):gmatch("%S+") do
          CsharpBridge[name] = function(...) note(name, ...) end
        end
        """;

    private readonly string _userDataFolder = Directory.CreateTempSubdirectory("solo").FullName;
    private readonly Server _server;
    private readonly TestScriptHost _scripts;
    private HostedBattle? _hostedBattle;
    private long _nowMs;

    /// <param name="serverFiles">Server files that override those of the sample game, keyed by path without extension.</param>
    /// <param name="seed">The random seed for all battles.</param>
    public SoloTestGame(Dictionary<string, string>? serverFiles = null, uint seed = 1)
    {
        _server = new Server(path => serverFiles?.GetValueOrDefault(path) ?? SampleFiles.Read(path), seed: seed);
        HeadlessGame.StartOnlineGame(_userDataFolder, _server.Address);
        _scripts = (TestScriptHost)ApplicationHost.Instance!;
        _scripts.GetLua()!.DoString(LuaBridgeCallRecorderScript);
        RunUntil(() => NetLinkManager.Instance.GetLink(GameTcpNetwork.ConnectionName)!.IsConnected());
    }

    public static BattleManager Manager => BattleManager.Instance;
    public static BattleScene Scene => BattleMain.Instance.BattleScene!;
    public static BattleHero Hero => Scene.MainActor!;
    public static BATTLE_FLOW_TYPE? Flow => BattleMain.Instance.Battle?.GetBattleFlow();
    public static List<string> Errors => HeadlessGame.Errors;

    /// <summary>Whether the hero is controlled automatically.</summary>
    public bool UseAutoFight { get; set; }

    /// <summary>Whether to accept revive prompts automatically when the hero dies.</summary>
    public bool AutoRevive { get; set; } = true;

    /// <summary>The number of stages to clear in an endless battle before leaving with the chest.</summary>
    public int EndlessDepth { get; set; } = 4;

    /// <summary>
    /// The calls from C# to the Lua UI that <see cref="LuaBridgeCallRecorderScript"/> has recorded in the current battle. Each entry contains the function name
    /// and the arguments.
    /// </summary>
    public List<string> LuaBridgeCalls { get; } = [];

    /// <summary>The ids of all rooms that were entered, in order.</summary>
    public IEnumerable<int> VisitedRoomIds => GetCallArguments("EnterBattleScene").Select(call => call[1]);

    public BattleInfo Info => _hostedBattle!.Info;

    /// <summary>Called after each frame of a battle.</summary>
    public Action? OnFrame { get; set; }

    public IEnumerable<int[]> GetCallArguments(string function) =>
        LuaBridgeCalls.Select(call => call.Split(' ')).Where(words => words[0] == function).Select(words => words.Skip(1).Select(int.Parse).ToArray());

    /// <summary>Enters a battle and waits until it has started. Returns false if this fails.</summary>
    public bool TryEnterBattle(string token)
    {
        Manager.Dispose();
        _scripts.TakeRecordedCalls();
        LuaBridgeCalls.Clear();
        Manager.EnterBattle(BattleSetup.Read(token.Split(':')[0], SampleFiles.Read).LevelInfo.LevelId, token);
        for (int frame = 0; Manager.m_BattleEntrance != null && BattleMain.Instance.Battle?.IsBattleStart() != true; frame++)
        {
            Assert.True(frame < 10_000, "Entering the battle neither succeeded nor failed");
            RunFrame();
        }
        _hostedBattle = _server.Battles.LastOrDefault();
        RespondAsPlayer();
        return Flow != null;
    }

    public void EnterBattle(string token, bool isAuto = true)
    {
        UseAutoFight = isAuto;
        Assert.True(TryEnterBattle(token), string.Join('\n', Errors));
    }

    /// <summary>Plays until the server has confirmed the result. Returns the client's battle report.</summary>
    public FinishBattleReqNet FinishBattle()
    {
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Finish);
        RespondAsPlayer();
        return _hostedBattle!.Results[0];
    }

    public void RunFrames(int count) => RunUntil(() => count-- == 0);

    public void RunUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string description = "")
    {
        for (int frame = 1; !condition(); frame++)
        {
            if (frame == 20_000)
                Assert.Fail($"Timeout while waiting for: {description}\n{string.Join('\n', LuaBridgeCalls.TakeLast(10).Concat(Errors.Take(10)))}");
            RunFrame();
            if (Flow == null)
                continue;
            OnFrame?.Invoke();
            if (frame % PlayerResponseIntervalFrames == 0)
                RespondAsPlayer();
        }
    }

    public void Dispose()
    {
        GlobalStateResetter.Reset();
        _server.Dispose();
        Directory.Delete(_userDataFolder, recursive: true);
    }

    private void RunFrame()
    {
        _server.Poll(_nowMs += Arena.StepMs);
        MainLoop.RunFrame(Arena.StepMs / 1000.0);
    }

    private void RespondAsPlayer()
    {
        foreach (string call in _scripts.TakeRecordedCalls().Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            LuaBridgeCalls.Add(call);
            RespondAsPlayer(call.Split(' '));
        }
        // Reapply UseAutoFight to the hero's AI, because levels disable the AI when they move the hero.
        if (Flow != BATTLE_FLOW_TYPE.Battle || (Hero.AIToggle, Hero.AIEnable) == (UseAutoFight, UseAutoFight))
            return;
        Manager.SetAutoFight(UseAutoFight);
        Manager.SetAutoUseHpItem(UseAutoFight, 40);
    }

    private void RespondAsPlayer(string[] call)
    {
        switch (call)
        {
            case ["ShowDialogView", var id]:
                Manager.FinishDialog(int.Parse(id));
                break;
            case ["ShowGuideTip", "true", var id]:
                Manager.Pause(false);
                Manager.FinishGuideTip(int.Parse(id));
                var lua = _scripts.GetLua()!;
                if (lua.Read<string>(lua.DoString($"return require('Language.GuideTips')[{id}].event or ''")) is { Length: > 0 } name)
                    Manager.SendPhaseCustomPreEvent(name);
                break;
            case [_, "ShowRevivePopView", ..] when AutoRevive:
                Manager.RebirthPlayer(ClientPlayer.PlayerId);
                break;
            case [_, "ShowConfirmNextStepsView", ..]:
                if (LuaBridgeCalls.Count(earlier => earlier.Contains(call[1])) < EndlessDepth)
                    Manager.EnterTheEndlessFarming(MendingBuffId);
                else
                    Manager.ExitTheEndlessFarming();
                break;
        }
    }
}
