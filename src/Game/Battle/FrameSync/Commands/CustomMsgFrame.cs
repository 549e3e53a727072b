using System.Globalization;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>A general-purpose command. The message type determines what the command does and how its arguments are formatted.</summary>
public sealed class CustomMsgFrame : FrameSyncCmd
{
    /// <summary>The name of the timer that ends an endless battle in victory once the reward has been shown.</summary>
    public const string EndlessBattleVictoryTimerName = "GetWantMoreGreedReward";

    private const int EndlessBattleVictoryDelayMs = 5000;
    private const int NpcBubbleTypeContinue = 2, NpcBubbleTypeLeave = 3;

    public FRAME_CUSTOM_TYPE MsgType = FRAME_CUSTOM_TYPE.CancelShenYuan;
    public string? Args = "";

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.SendCustomMsg;

    public override IMessage GetInputData() => new FrameSyncSendCustomMsg { MsgType = (int)MsgType, Args = Args ?? "" };

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncSendCustomMsg)message!;
        (MsgType, Args) = ((FRAME_CUSTOM_TYPE)payload.MsgType, payload.Args);
    }

    public override void ResetValue() => MsgType = FRAME_CUSTOM_TYPE.None;

    public override void FireCommand()
    {
        var hero = GetHero();
        var scene = BattleMain.Instance.BattleScene;
        switch (MsgType)
        {
            case FRAME_CUSTOM_TYPE.CancelShenYuan:
                CancelShenYuan(scene, hero);
                break;
            case FRAME_CUSTOM_TYPE.AllMonsterAiEnable:
                BattleManager.Instance.EnableMonsterAiAndCloseDialog(ParseInt(Args));
                break;
            case FRAME_CUSTOM_TYPE.AllMonsterAiDisable:
                scene?.SetAllMonsterAiEnable(false);
                break;
            case FRAME_CUSTOM_TYPE.HeroAIEnable or FRAME_CUSTOM_TYPE.HeroAIDisable:
                hero?.OnAiEnableCommand(MsgType == FRAME_CUSTOM_TYPE.HeroAIEnable);
                break;
            case FRAME_CUSTOM_TYPE.GroupPvpSupport:
                BattleManager.Instance.Get3v3Battle()?.GroupPvpSupport(m_Seat);
                break;
            case FRAME_CUSTOM_TYPE.UdpKeepAlive:
                GameLog.Log($"receive udp keep alive cmd: {FrameSyncDefine.GetRealtimeSincStartup() / 1000f}");
                break;
            case FRAME_CUSTOM_TYPE.StopSkillJoyMove:
                hero?.StopSkillJoyMove();
                break;
            case FRAME_CUSTOM_TYPE.SyncDropEquipToOthers:
                ShowEquipmentDropNotification(hero?.PlayerData);
                break;
            case FRAME_CUSTOM_TYPE.ClickRemoveBear:
                hero?.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaClickRemoveBear);
                break;
            case FRAME_CUSTOM_TYPE.LuaAddFrame when scene != null:
                LuaAddFrame(scene);
                break;
            case FRAME_CUSTOM_TYPE.EnterTheEndlessFarming when scene != null:
                EnterTheEndlessFarming(scene);
                break;
            case FRAME_CUSTOM_TYPE.ExitTheEndlessFarming when scene != null:
                ExitTheEndlessFarming(scene);
                break;
            case FRAME_CUSTOM_TYPE.UpdateGreedValue:
                UpdateGreedValue();
                break;
            case FRAME_CUSTOM_TYPE.UpdateNpcHud when scene != null:
                UpdateNpcHud(scene);
                break;
            case FRAME_CUSTOM_TYPE.Tb80BreakTower when scene != null:
                OnTb80BreakTower(scene);
                break;
            case FRAME_CUSTOM_TYPE.KillAllMonster:
                BattleManager.KillEnemiesAround(scene?.FirstPlayerHero);
                break;
        }
    }

    private static void CancelShenYuan(BattleScene? scene, BattleHero? sender)
    {
        scene?.CancelShenYuanAgain();
        if (sender?.PlayerData is { } player)
            GameLuaBridge.ShowNormalTip(DataManager.GetContainer<LanguagesConfig>()
                .GetText(nameof(LocalizationKey.cancelShenYuanAgain), Label.EscapeTags(player.RoleName ?? "")));
    }

    private void ShowEquipmentDropNotification(PlayerData? finder)
    {
        GameLog.Log($"Recive SyncDropEquipToOthers Frame, RoleName:{finder?.RoleName}, EquipId:{Args}");
        if (finder != null && ParseInt(Args) is { } itemId)
            GameLuaBridge.ShowDropEquip(itemId, finder.RoleName ?? "");
    }

    // Adds buffs and scripts to one unit ("type:0:<entity id>|buff:<id>,pandora:<id>") or to all heroes ("type:1|buff:<id>"). The message can contain several
    // of these strings, separated by "=".
    private void LuaAddFrame(BattleScene scene)
    {
        if (m_Seat != BattlePlayerManager.Instance.ScriptCommandSenderSeat)
        {
            GameLog.LogError($"FrameSync: seat {m_Seat} is not allowed to add buffs and scripts, so its command is ignored");
            return;
        }
        foreach (string entry in Split(Args, '='))
        {
            if (Split(entry, '|') is not [var target, var data])
                continue;
            BattleActor?[] actors = Split(target, ':') switch
            {
                [_, "0", var id] when ParseInt(id) is { } entityId => [scene.GetUnit<BattleActor>(entityId)],
                [_, "1", ..] => [.. scene.GetAllHeros()],
                _ => [],
            };
            foreach (var actor in actors)
                if (!AddDataByLua(data, actor))
                    return;
        }
    }

    /// <summary>Adds buffs and scripts to an actor. Returns false if the command was rejected by the rate limit for player commands.</summary>
    private bool AddDataByLua(string data, BattleActor? actor)
    {
        if (actor == null || !actor.IsAlive())
            return true;
        foreach (string item in Split(data, ','))
        {
            if (Split(item, ':') is not [var kind, var id] || ParseInt(id) is not { } configId)
                continue;
            if (kind is not ("buff" or "pandora"))
                continue;
            bool isBuffWithoutScript = kind == "buff" && !BuffsConfig.HasScript(DataManager.GetContainer<BuffsConfig>().GetData(configId, 0));
            if (BattlePlayerManager.Instance.HasSeveralHumanPlayers
                && !FrameSyncMgr.Instance.CommandBudget.TrySpendSharedPlayerBudget(isBuffWithoutScript ? CommandBudget.BuffCost : CommandBudget.ScriptCost))
                return false;
            if (kind == "buff")
                BuffControl.TryAddBuff(configId, 0, 0, actor, actor, false, null);
            else
                actor.PandoraController.OpenPandora(actor, configId);
        }
        return true;
    }

    // Starts the next phase of an endless battle, heals the heroes of all human players, and gives all heroes the gift that the player has chosen. The arguments
    // have the format "prompt id:buff id of the gift". Old replays contain no gift.
    private void EnterTheEndlessFarming(BattleScene scene)
    {
        // Not allowed in PvP, because a player could send this message to heal their hero.
        if (ClientPlayer.IsPvp)
            return;
        var battle = BattleMain.Instance.Battle as EndlessBattle;
        string[] args = Split(Args, ':');
        if (battle?.TryAcceptPromptResponse(ParseInt(args.ElementAtOrDefault(0))) == false)
            return;
        // Before the first prompt, the command is not limited to one per prompt, so it cannot grant gifts.
        if (battle is { ContinueOrLeavePromptId: > 0 } && ParseInt(args.ElementAtOrDefault(1)) is { } gift && EndlessBattle.IsGift(gift))
            battle.GrantGift(gift, scene);
        foreach (var hero in scene.GetAllHeros().FindAll(hero => hero.PlayerData is not { IsRobot: true }))
        {
            hero.StopMove();
            hero.ClearMoveSpeed();
            foreach (var servant in scene.GetAllMonster().FindAll(monster => monster.MasterId == hero.GetEntityId()))
                servant.PandoraController.ClearPandora();
            EndlessBattle.AddHp(DataManager.GetContainer<BattleGlobalsConfig>().Global.towerClimbWinHpRate01, 0, hero);
            battle?.DealsWithBuffs(hero);
        }
        BattleManager.Instance.RefreshNpcBubbleTxt(NpcBubbleTypeContinue);
        scene.CheckActionCondition(LevelScenePhaseConditionType.ConfirmNextSteps);
        battle?.ResetTime();
        battle?.SetClockPhaseTimeStatus(false);
        battle?.ResetClockPhaseTime();
    }

    private void ExitTheEndlessFarming(BattleScene scene)
    {
        // Only endless battles accept this message, and only after a fight. Otherwise, players could use it to win the battle immediately.
        if (BattleMain.Instance.Battle is not EndlessBattle battle || BattlePlayerManager.Instance.IsAllPlayerDead()
            || battle.ContinueOrLeavePromptId == 0 && scene.Room.SceneData.currentPhase?.IsMonsterCleanRightNow() == false
            || !battle.TryAcceptPromptResponse(ParseInt(Args)))
            return;
        battle.SetEndlessFinish();
        battle.SetClockPhaseTimeStatus(true);
        BattleManager.Instance.RefreshNpcBubbleTxt(NpcBubbleTypeLeave);
        scene.ShowGreedDrop(battle.GetCurGreedWindingId(false));
        BTimerManager.Instance.AddLogicTimer(EndlessBattleVictoryTimerName, new FFactor(EndlessBattleVictoryDelayMs, 1),
            static () => BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Win));
    }

    /// <summary>Updates the current greed value and the upper limit of the current reward tier.</summary>
    private void UpdateGreedValue()
    {
        if (BattleMain.Instance.Battle is EndlessBattle battle && Split(Args, ':') is [var first, var second, ..]
            && ParseInt(first) is { } current && ParseInt(second) is { } max)
            (battle.curGreedValue, battle.maxGreedValue) = (current, max);
    }

    private void UpdateNpcHud(BattleScene scene)
    {
        if (Split(Args, ':') is [var name, var index, ..] && ParseInt(index) is { } entityIndex)
            scene.SetNpcHudName(name, entityIndex);
    }

    // Raises an event on each monster. Iterates over a copy of the monster list, because event handlers may spawn monsters.
    private void OnTb80BreakTower(BattleScene scene)
    {
        foreach (var monster in scene.GetAllMonster().ToArray())
            monster.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaTb80BreakTower, Args ?? "");
    }

    private static string[] Split(string? text, char separator) => text?.Split(separator) ?? [];

    private static int? ParseInt(string? text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : null;
}

public enum FRAME_CUSTOM_TYPE
{
    None = 0,
    /// <summary>Cancels the countdown of the portal that leads to the next run.</summary>
    CancelShenYuan = 1,
    AllMonsterAiEnable = 2,
    AllMonsterAiDisable = 3,
    /// <summary>Unused. Enables the AI of the sender's hero, but does not turn on auto-battle.</summary>
    HeroAIEnable = 4,
    /// <summary>
    /// Disables the AI of the sender's hero when the player takes control. If auto-battle is on, the AI resumes shortly after the last input.
    /// </summary>
    HeroAIDisable = 5,
    /// <summary>Votes for the sender's team. In 3v3 battles, waiting players vote on which team receives a buff.</summary>
    GroupPvpSupport = 6,
    UdpKeepAlive = 7,
    /// <summary>Stops the aiming cursor of the sender's skill. Does not stop the hero.</summary>
    StopSkillJoyMove = 8,
    SyncDropEquipToOthers = 9,
    /// <summary>Reports that the sender clicked in the RemoveBear minigame.</summary>
    ClickRemoveBear = 10,
    LuaAddFrame = 11,
    EnterTheEndlessFarming = 12,
    ExitTheEndlessFarming = 13,
    UpdateGreedValue = 14,
    UpdateNpcHud = 15,
    Tb80BreakTower = 16,
    KillAllMonster = 17,
}
