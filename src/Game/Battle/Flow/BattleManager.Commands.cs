using System.Globalization;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// How the scripted interface steers the battle: input, items, dialogues, and messages to all clients.
public partial class BattleManager
{
    private const int DegreesPerDirection = 45;

    /// <summary>In place of a dialogue's id, from a client on which none is open: the command only wakes the monsters.</summary>
    private const int NoDialogId = -1;

    /// <summary>The eight directions, counter-clockwise from +x.</summary>
    private static readonly JoyVec[] _stickDirections = [new(1, 0), new(1, 1), new(0, 1), new(-1, 1), new(-1, 0), new(-1, -1), new(0, -1), new(1, -1)];

    private static bool IsFighting => Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;
    private static BattleHero? AliveMainActor => MainActor is { } hero && hero.IsAlive() ? hero : null;

    /// <summary>Where the player's stick points; the zero vector when it is let go.</summary>
    public void ActorMove(Vec2 dir) => HeroMove(MainActor, dir, true);

    /// <summary>Moves a hero in that one of the eight directions which is nearest.</summary>
    public void HeroMove(BattleHero? hero, Vec2 dir, bool isCheckMain)
    {
        var (snappedDir, _) = SnapToEightDirections(dir);
        hero?.MoveByDir(new Vec2(snappedDir.x, snappedDir.y), isCheckMain);
    }

    /// <summary>A skill button goes down or up, is dragged, or breaks its skill off; angle is in whole degrees.</summary>
    public void FreeSkill(SKILL_SLOT slot, InputStatus status, int angle)
    {
        // A release always counts: a button that was let go between two rooms would stay held in the next.
        if (!IsFighting && status != InputStatus.Up)
            return;
        if (Enum.IsDefined(slot))
            InputManager.Instance.DoBattleInputCmd(InputCmd.Attack, status, angle, (int)slot);
        else
            GameLog.LogWarning("skill slot is not define! slot: " + slot);
    }

    /// <summary>The player begins to aim the skill of a slot.</summary>
    public void PressSkillJoystick(int soltId) => AliveMainActor?.PressSkillJoystick(soltId);

    /// <summary>The player aims the skill of a slot in this direction.</summary>
    public void UpdateCursorDir(int slotId, Vec2 dir)
    {
        var (snappedDir, angle) = SnapToEightDirections(dir);
        AliveMainActor?.UpdateSkillJoyDir(slotId, snappedDir, angle);
    }

    /// <summary>The player steers a mark with the button of a slot. It ends with the step of the cast that aims, however long the button is held.</summary>
    public bool IsAiming(int slotId) => AliveMainActor?.GetComboSkill(slotId) is { IsMovingJoyCursorSkill: true };

    /// <summary>Lets the own hero fight by itself, or no longer: at once, or as soon as the fight goes on.</summary>
    public void SetAutoFight(bool value)
    {
        if (!ClientPlayer.IsPlayRecord)
            MainActor?.SetHeroAIToggle(value);
    }

    /// <summary>Always true.</summary>
    public bool CanAutoFightChange() => true;

    /// <summary>Does nothing; scripts may still call it.</summary>
    public void ToggleShapeShift(long uid, int configId, int initSoulNum) { }

    /// <summary>Puts a skill of a hero into its cooldown, or all for 0; of one with a follow-up only that. It acts at once, on this client alone.</summary>
    public void ForceEnterSkillCD(int unitId, int skillId) => CurScene?.GetUnit<BattleHero>(unitId)?.ForceEnterSkillCD(skillId);

    /// <summary>Lets the own hero begin a round of a conference, or of its own training, afresh.</summary>
    public void ResetMainActorData()
    {
        if (!IsDragonConferenceLevel() && !IsSelfTrain() || MainActor is not { } hero)
            return;
        hero.StopMove();
        hero.ClearMoveSpeed();
        hero.SkillController.ForceBreak();
        foreach (var servant in GetServants(hero))
            servant.PandoraController.ClearPandora();
        // The reset wipes them too, and they must not be taken off a second time.
        Training?.ClearHeroAttr();
        hero.ResetAllData();
    }

    /// <summary>What a script's number means. The arguments are not passed on.</summary>
    public void UseItem(int configId, params ReadOnlySpan<EventArg> args) => UseItem(MainActor?.GetItem(configId));

    public void UseItem(BATTLEITEM_MAINTYPE itemMainType, params ReadOnlySpan<EventArg> args)
    {
        if (!IsWatchBattleEntrace())
            UseItem(MainActor?.GetItem(itemMainType), args);
    }

    /// <summary>The item works when the server has granted it.</summary>
    /// <param name="args">For a reborn coin, the uid of the player to revive.</param>
    public void UseItem(BattleItem? item, params ReadOnlySpan<EventArg> args)
    {
        if (item == null)
            return;
        bool isCoin = item.MainType == BATTLEITEM_MAINTYPE.RebornCoin;
        if (!item.CanUse(out string tip, out _, args))
        {
            if (!string.IsNullOrEmpty(tip))
                GameLuaBridge.ShowNormalTip(tip);
            GameLog.LogFormat("Client Use Item Failed, Id: {0}, Count: {1}", item.ConfigId, item.Count);
            if (isCoin)
                GameLuaBridge.HideView(ReviveViewName);
            return;
        }
        if (isCoin && PlayerManager.GetPlayerByUid((ulong)args[0].Long)?.Hero is { } fallen)
        {
            item.m_AffectTargets.Clear();
            item.m_AffectTargets.Add(fallen);
            GameLog.LogFormat("Rebirth Coin Add Affect Hero: {0}", fallen.GetUid());
        }
        ReqUseItem(item);
    }

    /// <summary>Asks the server whether the own hero may use an item. A watcher's main hero is another player's, so it asks nothing.</summary>
    /// <remarks>Nor is anything spent on a battle whose result is out.</remarks>
    public void ReqUseItem(BattleItem item)
    {
        if (IsWatchBattleEntrace() || ClientPlayer.IsSendFinishBattle)
            return;
        item.IsNetLock = true;
        if (!NetLogicBattle.Instance.C2S_ReqUseItem(item.ConfigId))
            item.IsNetLock = false;
    }

    /// <summary>Brings a fallen player back with a coin.</summary>
    public void RebirthPlayer(ulong roleId) => UseItem(BATTLEITEM_MAINTYPE.RebornCoin, roleId);

    /// <summary>The own player does not want to come back to life.</summary>
    public void CancelRebirth()
    {
        MainActor?.TimerController.Destroy(BaseBattle.RebirthOfferTimerName);
        Battle?.RefuseBirth();
    }

    /// <summary>Whether the own hero drinks by itself, and below how many per cent of its HP.</summary>
    public void SetAutoUseHpItem(bool canAutoUse, int percent)
    {
        if (MainActor?.PlayerData is { } data)
            (data.IsAutoUseHp, data.CostItemPercent) = (canAutoUse, percent);
    }

    /// <summary>Whether the own hero comes back to life by itself while it fights by itself.</summary>
    public void SetAIAutoRebirth(bool isAuto) => MainActor?.PlayerData?.IsAutoUseReborn = isAuto;

    /// <summary>Halts a battle of this client alone, or lets it go on.</summary>
    public void Pause(bool value)
    {
        if (value)
            Battle?.PauseBattle();
        else
            Battle?.ResumeBattle();
    }

    /// <summary>While somebody talks, the battle's clock and its monsters stand still.</summary>
    public void SetTalk(bool value)
    {
        Battle?.SetBattleFlow(value ? BATTLE_FLOW_TYPE.Talking : BATTLE_FLOW_TYPE.Battle);
        SendAllAiEnableCommand(!value);
        GameLuaBridge.BattleViewPauseTick(value);
    }

    /// <summary>
    /// The player has read a dialogue. One that the level has opened ends with a command that names it, in the same step for everybody, and once.
    /// </summary>
    public void FinishDialog(int dialogId)
    {
        if (Battle is not { OpenDialogIds.Count: 0 } battle || battle.GetSyncMode() != FRAMESYNC_MODE.LocalFrameSync)
        {
            SendAllMonsterAiEnable(dialogId);
            return;
        }
        SetTalk(false);
        CurScene?.CheckActionCondition(LevelScenePhaseConditionType.FinishDialog, dialogId);
    }

    /// <summary>A phase of the level begins a dialogue. It does so on every client in the same step, so nothing has to be sent.</summary>
    internal void OpenDialog(int dialogId)
    {
        if (Battle is not { } battle)
            return;
        if (!battle.OpenDialogIds.Contains(dialogId))
            battle.OpenDialogIds.Add(dialogId);
        battle.SetBattleFlow(BATTLE_FLOW_TYPE.Talking);
        CurScene?.GetAllMonster().ForEach(static monster => monster.StopMove());
        GameLuaBridge.BattleViewPauseTick(true);
    }

    /// <summary>A command wakes all monsters and ends the dialogue that its sender has read; without an id, as in old records, the oldest.</summary>
    internal void OnAllMonsterAiEnable(int? readDialogId)
    {
        if (Battle is not { OpenDialogIds: var openDialogIds } battle)
            return;
        int dialogId = readDialogId ?? (openDialogIds.Count > 0 ? openDialogIds[0] : NoDialogId);
        // Another player may have ended it long ago, and the level has gone on.
        if (dialogId != NoDialogId && !openDialogIds.Contains(dialogId))
            return;
        CurScene?.SetAllMonsterAiEnable(true);
        if (!openDialogIds.Remove(dialogId))
            return;
        GameLuaBridge.HideDialogView(dialogId);
        battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        if (openDialogIds.Count == 0)
            GameLuaBridge.BattleViewPauseTick(false);
        CurScene?.CheckActionCondition(LevelScenePhaseConditionType.FinishDialog, dialogId);
    }

    /// <summary>The player has read a tip of the guide. It acts at once, on this client alone.</summary>
    public void FinishGuideTip(int guideTipId) => CurScene?.CheckActionCondition(LevelScenePhaseConditionType.FinishGuideTip, guideTipId);

    /// <summary>Starts the room's behaviours that wait for this name. It acts at once, on this client alone.</summary>
    public void SendPhaseCustomPreEvent(string? eventName) => CurScene?.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.None, eventName);

    internal void ActionCountDownTimeToDo() => Battle?.ActionCountDownTimeToDo();
    internal void SetBattlePlayBullettime(bool value) => BattleMain.Instance.LevelData?.IsPlayedBubbletTime = value;

    /// <summary>Notes a prize that the player has turned up after the battle.</summary>
    public void AddCardFlipData(int itemType, int itemId, int itemNum) => PlayerManager.AddCardFlipData(itemType, itemId, itemNum);

    public void ReportPlayModeFinish() => PlayerManager.ReportPlayModeFinish();

    /// <summary>The player does not want to go into the next run.</summary>
    public void CancelShenYuanAgain() => SendCustomMessage(FRAME_CUSTOM_TYPE.CancelShenYuan);

    /// <summary>Switches the AI of all monsters on or off, for all players. Switching it on also ends the level's oldest dialogue that is open.</summary>
    public void SendAllAiEnableCommand(bool isEnable)
    {
        if (isEnable)
            SendAllMonsterAiEnable(Battle is { OpenDialogIds: [var oldest, ..] } ? oldest : NoDialogId);
        else
            SendCustomMessage(FRAME_CUSTOM_TYPE.AllMonsterAiDisable);
    }

    /// <summary>The player who watches votes for its side.</summary>
    public void GroupPvpSupport() => SendCustomMessage(FRAME_CUSTOM_TYPE.GroupPvpSupport);

    /// <summary>Raises OnLuaClickRemoveBear on the own hero, for all players.</summary>
    public void ClickRemoveBear() => SendCustomMessage(FRAME_CUSTOM_TYPE.ClickRemoveBear);

    /// <summary>Goes on to the next depth of an endless battle, for all players.</summary>
    public void EnterTheEndlessFarming() => SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, $"{Endless?.ChoiceNumber}");

    /// <summary>Wins an endless battle at the depth that it has come to, with all of the reward.</summary>
    public void ExitTheEndlessFarming() => SendCustomMessage(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming, $"{Endless?.ChoiceNumber}");

    /// <summary>Sets the greed of an endless battle, for all players. The value is "current:most".</summary>
    public void UpdateGreedValue(string? value) => SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, value);

    /// <summary>Names somebody in the room, for all players. The value is "name:entity id".</summary>
    public void UpdateNpcHud(string? value) => SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateNpcHud, value);

    /// <summary>Gives the own hero buffs and scripts, for all players.</summary>
    public void LuaAddBuffOrPandoraToSelf(int[]? buffs, int[]? pandoras) => LuaAddBuffOrPandora(0, buffs, pandoras);

    /// <summary>Gives all heroes buffs and scripts, for all players.</summary>
    public void LuaAddBuffOrPandoraToAllHero(int[]? buffs, int[]? pandoras) => LuaAddBuffOrPandora(1, buffs, pandoras);

    /// <summary>The scripts of all clients call this alike, so only one of them sends.</summary>
    public void LuaAddFrameData(string? data)
    {
        if (!string.IsNullOrEmpty(data) && PlayerManager.IsLocalPlayerBuffSender)
            SendCustomMessage(FRAME_CUSTOM_TYPE.LuaAddFrame, data);
    }

    /// <param name="type">0 for the own hero, anything else for all heroes.</param>
    private void LuaAddBuffOrPandora(int type, int[]? buffs, int[]? pandoras)
    {
        if (buffs == null && pandoras == null || MainActor is not { } hero)
            return;
        string target = type == 0 ? FormattableString.Invariant($"type:0:{hero.EntityIndex}") : "type:1";
        var items = (buffs ?? []).Select(id => $"buff:{id}").Concat((pandoras ?? []).Select(id => $"pandora:{id}"));
        LuaAddFrameData($"{target}|{string.Join(',', items)}");
    }

    private static void SendAllMonsterAiEnable(int readDialogId) =>
        SendCustomMessage(FRAME_CUSTOM_TYPE.AllMonsterAiEnable, readDialogId.ToString(CultureInfo.InvariantCulture));

    private static void SendCustomMessage(FRAME_CUSTOM_TYPE type, string? args = "") =>
        FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = type, Args = args });

    /// <summary>The nearest of the eight directions, and its angle from -135 to 180 degrees.</summary>
    private static (JoyVec Way, int Angle) SnapToEightDirections(Vec2 dir)
    {
        if (dir == Vec2.Zero)
            return (JoyVec.zero, 0);
        int nearest = (int)((Angles.Of(dir.Y, dir.X) + DegreesPerDirection / 2f) / DegreesPerDirection) % _stickDirections.Length;
        int angle = nearest * DegreesPerDirection;
        return (_stickDirections[nearest], angle > 180 ? angle - 360 : angle);
    }

    /// <summary>A list of its own: what is done to one servant may call up or remove others.</summary>
    private static List<BattleMonster> GetServants(BattleHero hero) => hero.CurScene.GetAllMonster().FindAll(monster => monster.MasterId == hero.EntityIndex);
}
