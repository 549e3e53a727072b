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

// Methods that the scripted UI uses to control the battle: input, items, dialogues and messages to all clients.
public partial class BattleManager
{
    private const int DegreesPerDirection = 45;

    /// <summary>The dialogue id to use when no dialogue is open.</summary>
    private const int NoDialogId = -1;

    /// <summary>The eight stick directions, counter-clockwise from +x.</summary>
    private static readonly JoyVec[] _stickDirections = [new(1, 0), new(1, 1), new(0, 1), new(-1, 1), new(-1, 0), new(-1, -1), new(0, -1), new(1, -1)];

    private static bool IsBattleRunning => Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;
    private static BattleHero? LivingMainActor => MainActor is { } hero && hero.IsAlive() ? hero : null;

    /// <summary>Sets the direction of the local player's movement stick. The zero vector means that the stick was released.</summary>
    public void ActorMove(Vec2 dir) => HeroMove(MainActor, dir, true);

    /// <summary>Moves a hero in the given direction, rounded to the nearest of eight directions.</summary>
    /// <param name="isCheckMain">True to move the hero on all clients, which only works for the local player's hero. False to move any hero, but only on this
    /// client.</param>
    public void HeroMove(BattleHero? hero, Vec2 dir, bool isCheckMain)
    {
        var (snappedDir, _) = SnapToEightDirections(dir);
        hero?.MoveByDir(new Vec2(snappedDir.x, snappedDir.y), isCheckMain);
    }

    /// <summary>
    /// Handles input from a skill button: press, release, drag or cancel. The angle is in whole degrees. If a press comes too early, the hero casts the skill
    /// up to 0.4 seconds later, or while the button is held. LongPress repeats the attack until its button is released.
    /// </summary>
    public void FreeSkill(SKILL_SLOT slot, InputStatus status, int angle)
    {
        // Always handle the release of a button. Otherwise, a button released during a room change would stay pressed.
        if (!IsBattleRunning && status != InputStatus.Up)
            return;
        if (Enum.IsDefined(slot))
            InputManager.Instance.DoBattleInputCmd(InputCmd.Attack, status, angle, (int)slot);
        else
            GameLog.LogWarning("skill slot is not define! slot: " + slot);
    }

    /// <summary>Presses the skill button of the given slot. Depending on the skill, this starts aiming or casts the skill immediately.</summary>
    public void PressSkillJoystick(int soltId) => LivingMainActor?.PressSkillJoystick(soltId);

    /// <summary>
    /// Sets the direction in which the skill in the given slot is aimed. A target cursor keeps moving in this direction until the direction is set to zero.
    /// </summary>
    public void UpdateCursorDir(int slotId, Vec2 dir)
    {
        var (snappedDir, angle) = SnapToEightDirections(dir);
        LivingMainActor?.UpdateSkillJoyDir(slotId, snappedDir, angle);
    }

    /// <summary>Returns whether the player is aiming the skill in the given slot with the target cursor.</summary>
    public bool IsAiming(int slotId) => LivingMainActor?.GetComboSkill(slotId) is { IsMovingJoyCursorSkill: true };

    /// <summary>Turns auto-battle on or off for the local player's hero. During a pause or dialogue, the change takes effect when the battle resumes.</summary>
    public void SetAutoFight(bool value)
    {
        if (!ClientPlayer.IsPlayRecord)
            MainActor?.SetHeroAIToggle(value);
    }

    /// <summary>Always returns true.</summary>
    public bool CanAutoFightChange() => true;

    /// <summary>Does nothing. Kept because scripts may still call it.</summary>
    public void ToggleShapeShift(long uid, int configId, int initSoulNum) { }

    /// <summary>
    /// Starts the cooldown of the hero's skill slot whose first skill has the given id, or of all slots if the id is 0. Affects only this client.
    /// </summary>
    public void ForceEnterSkillCD(int unitId, int skillId) => CurScene?.GetUnit<BattleHero>(unitId)?.ForceEnterSkillCD(skillId);

    /// <summary>Resets the local player's hero. Works only in solo training levels and Dragon Conference boss fights.</summary>
    public void ResetMainActorData()
    {
        if (!IsDragonConferenceLevel() && !IsSelfTrain() || MainActor is not { } hero)
            return;
        hero.StopMove();
        hero.ClearMoveSpeed();
        hero.SkillController.ForceBreak();
        foreach (var servant in GetOwnedMonsters(hero))
            servant.PandoraController.ClearPandora();
        // Remove the training bonuses before resetting the attributes. Otherwise, they would be subtracted twice.
        CurrentTrainingBattle?.ClearHeroAttr();
        if (IsSelfTrain())
            hero.AngryControl.EmptyMeter();
        hero.ResetAllData();
    }

    /// <summary>Uses the item with the given id. <c>args</c> is ignored.</summary>
    public void UseItem(int configId, params ReadOnlySpan<EventArg> args) => UseItem(MainActor?.GetItem(configId));

    /// <summary>Uses the first item of the given type.</summary>
    // Not an overload of UseItem, because scripts pass both item types and item ids as numbers.
    public void UseItemOfType(BATTLEITEM_MAINTYPE itemMainType, params ReadOnlySpan<EventArg> args)
    {
        if (!IsWatchBattleEntrace())
            UseItem(MainActor?.GetItem(itemMainType), args);
    }

    /// <summary>Requests the use of an item. The item takes effect once the server has approved it.</summary>
    /// <param name="args">For a revive coin, the uid of the player to revive.</param>
    public void UseItem(BattleItem? item, params ReadOnlySpan<EventArg> args)
    {
        if (item == null)
            return;
        bool isCoin = item.MainType == BATTLEITEM_MAINTYPE.RebornCoin;
        if (isCoin && item.IsNetLock)
            return; // the player has pressed the button again before the server has responded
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

    /// <summary>Sends the server a request to use an item. The item stays locked until it has been used or the request has been rejected.</summary>
    public void ReqUseItem(BattleItem item)
    {
        if (IsWatchBattleEntrace() || ClientPlayer.IsSendFinishBattle || Battle is { Outcome: not null })
            return;
        item.IsNetLock = true;
        if (!NetLogicBattle.Instance.C2S_ReqUseItem(item.ConfigId))
            item.IsNetLock = false;
    }

    /// <summary>Revives a dead player with a revive coin.</summary>
    public void RebirthPlayer(ulong roleId) => UseItemOfType(BATTLEITEM_MAINTYPE.RebornCoin, roleId);

    /// <summary>Declines the offer to revive the local player's hero. If there are no other players, the battle is lost.</summary>
    public void CancelRebirth()
    {
        BTimerManager.Instance.Destroy(BaseBattle.ReviveOfferTimerName);
        Battle?.RefuseBirth();
    }

    /// <summary>Turns the automatic use of healing items on or off. The local player's hero uses them below the given HP percentage.</summary>
    public void SetAutoUseHpItem(bool canAutoUse, int percent)
    {
        if (MainActor?.PlayerData is { } data)
            (data.IsAutoUseHp, data.CostItemPercent) = (canAutoUse, percent);
    }

    /// <summary>Sets whether the local player's hero revives automatically during auto-battle.</summary>
    public void SetAIAutoRebirth(bool isAuto) => MainActor?.PlayerData?.IsAutoUseReborn = isAuto;

    /// <summary>
    /// Pauses or resumes the battle on this client only. Does not check whether the battle is online, but does not resume a battle that the server has paused.
    /// </summary>
    public void Pause(bool value)
    {
        if (value)
            Battle?.PauseBattle();
        else if (Battle is { IsPausedByServer: false } battle)
            battle.ResumeBattle();
    }

    /// <summary>
    /// Starts or ends a dialogue. During the dialogue, the battle clock stops on this client, and all monsters stop on all clients. Heroes can still lose HP.
    /// </summary>
    public void SetTalk(bool value)
    {
        Battle?.SetBattleFlow(value ? BATTLE_FLOW_TYPE.Talking : BATTLE_FLOW_TYPE.Battle);
        SendAllAiEnableCommand(!value);
        GameLuaBridge.BattleViewPauseTick(value);
    }

    /// <summary>
    /// Called when the player has finished a dialogue. Dialogues opened by the level are closed on all clients. Other dialogues are only supported in local
    /// battles.
    /// </summary>
    public void FinishDialog(int dialogId)
    {
        if (Battle is not { OpenDialogIds.Count: 0 } battle || battle.GetSyncMode() != FRAMESYNC_MODE.LocalFrameSync)
        {
            SendEnableMonsterAiAndCloseDialogCommand(dialogId);
            return;
        }
        SetTalk(false);
        CurScene?.CheckActionCondition(LevelScenePhaseConditionType.FinishDialog, dialogId);
    }

    /// <summary>
    /// Interrupts the battle for a dialogue. The caller must show the dialogue in the UI. No frame command is needed, because the level opens the dialogue on
    /// all clients in the same logic step.
    /// </summary>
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

    /// <summary>Enables the AI of all monsters and closes the given dialogue. Old replays pass null to close the oldest dialogue.</summary>
    internal void EnableMonsterAiAndCloseDialog(int? finishedDialogId)
    {
        if (Battle is not { OpenDialogIds: var openDialogIds } battle)
            return;
        int dialogId = finishedDialogId ?? (openDialogIds.Count > 0 ? openDialogIds[0] : NoDialogId);
        // Another player may already have closed this dialogue.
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

    /// <summary>Called when the player has read a tutorial tip. Affects only this client.</summary>
    public void FinishGuideTip(int guideTipId) => CurScene?.CheckActionCondition(LevelScenePhaseConditionType.FinishGuideTip, guideTipId);

    /// <summary>Raises a custom event, which can trigger scripted behaviours in the room. Affects only this client.</summary>
    public void SendPhaseCustomPreEvent(string? eventName) => CurScene?.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.None, eventName);

    /// <summary>Advances a Dragon Conference battle to the next round and restarts the round timer. Does nothing in other battles.</summary>
    internal void ActionCountDownTimeToDo() => Battle?.ActionCountDownTimeToDo();
    /// <summary>Sets whether the victory slow motion is playing. The battle result is not shown until it ends.</summary>
    internal void SetBattlePlayBullettime(bool value) => BattleMain.Instance.LevelData?.IsPlayedBubbletTime = value;

    /// <summary>Records a reward that the player received by flipping a card after the battle.</summary>
    public void AddCardFlipData(int itemType, int itemId, int itemNum) => PlayerManager.AddCardFlipData(itemType, itemId, itemNum);

    /// <summary>Sends the end-of-battle analytics report.</summary>
    public void ReportPlayModeFinish() => PlayerManager.ReportPlayModeFinish();

    /// <summary>Cancels the countdown of the portal that leads to the next run. Affects all clients.</summary>
    public void CancelShenYuanAgain() => SendCustomMessage(FRAME_CUSTOM_TYPE.CancelShenYuan);

    /// <summary>Enables or disables the AI of all monsters on all clients. Enabling the AI also closes the oldest open dialogue.</summary>
    public void SendAllAiEnableCommand(bool isEnable)
    {
        if (isEnable)
            SendEnableMonsterAiAndCloseDialogCommand(Battle is { OpenDialogIds: [var oldest, ..] } ? oldest : NoDialogId);
        else
            SendCustomMessage(FRAME_CUSTOM_TYPE.AllMonsterAiDisable);
    }

    /// <summary>Votes for the local player's team to receive the next buff in a 3v3 battle.</summary>
    public void GroupPvpSupport() => SendCustomMessage(FRAME_CUSTOM_TYPE.GroupPvpSupport);

    /// <summary>Called when the local player clicks in the RemoveBear minigame. Raises OnLuaClickRemoveBear on all clients.</summary>
    public void ClickRemoveBear() => SendCustomMessage(FRAME_CUSTOM_TYPE.ClickRemoveBear);

    /// <summary>Advances all clients to the next phase of an endless battle.</summary>
    /// <param name="giftBuffId">The id of a buff for all heroes, or 0. It must be listed in <c>greedIntervalTime1s</c>.</param>
    public void EnterTheEndlessFarming(int giftBuffId = 0) =>
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, $"{Endless?.ContinueOrLeavePromptId}:{giftBuffId}");

    /// <summary>Ends an endless battle as a victory, with the full reward.</summary>
    public void ExitTheEndlessFarming() => SendCustomMessage(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming, $"{Endless?.ContinueOrLeavePromptId}");

    /// <summary>Sets the greed value of an endless battle on all clients. The format is "current:maximum".</summary>
    public void UpdateGreedValue(string? value) => SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, value);

    /// <summary>Sets the name shown above an NPC on all clients. The value has the format "name:entity id".</summary>
    public void UpdateNpcHud(string? value) => SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateNpcHud, value);

    /// <summary>
    /// Sends a command that adds buffs and battle scripts to the local player's hero. Does nothing unless the local player has the lowest seat number. The limit
    /// of <see cref="LuaAddFrameData"/> applies.
    /// </summary>
    public void LuaAddBuffOrPandoraToSelf(int[]? buffs, int[]? pandoras) => LuaAddBuffOrPandora(0, buffs, pandoras);

    /// <summary>
    /// Sends a command that adds buffs and battle scripts to all heroes. Only the client with the lowest seat number can send this command. The limit of
    /// <see cref="LuaAddFrameData"/> applies.
    /// </summary>
    public void LuaAddBuffOrPandoraToAllHero(int[]? buffs, int[]? pandoras) => LuaAddBuffOrPandora(1, buffs, pandoras);

    /// <summary>
    /// Sends a command that adds buffs and battle scripts to heroes. All clients call this method, but only one sends the command. In a battle with several human
    /// players, these commands can add at most 80 battle scripts or 400 buffs at once, and ignore the rest. The full number is available again after 7 seconds.
    /// </summary>
    public void LuaAddFrameData(string? data)
    {
        if (!string.IsNullOrEmpty(data) && PlayerManager.IsScriptCommandSender)
            SendCustomMessage(FRAME_CUSTOM_TYPE.LuaAddFrame, data);
    }

    /// <param name="type">0 for the local player's hero, any other value for all heroes.</param>
    private void LuaAddBuffOrPandora(int type, int[]? buffs, int[]? pandoras)
    {
        if (buffs == null && pandoras == null || MainActor is not { } hero)
            return;
        string target = type == 0 ? FormattableString.Invariant($"type:0:{hero.EntityIndex}") : "type:1";
        var items = (buffs ?? []).Select(id => $"buff:{id}").Concat((pandoras ?? []).Select(id => $"pandora:{id}"));
        LuaAddFrameData($"{target}|{string.Join(',', items)}");
    }

    private static void SendEnableMonsterAiAndCloseDialogCommand(int finishedDialogId) =>
        SendCustomMessage(FRAME_CUSTOM_TYPE.AllMonsterAiEnable, finishedDialogId.ToString(CultureInfo.InvariantCulture));

    private static void SendCustomMessage(FRAME_CUSTOM_TYPE type, string? args = "") =>
        FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = type, Args = args });

    /// <summary>Returns the nearest of the eight stick directions and its angle in degrees, from -135 to 180.</summary>
    private static (JoyVec Direction, int Angle) SnapToEightDirections(Vec2 dir)
    {
        if (dir == Vec2.Zero)
            return (JoyVec.zero, 0);
        int nearest = (int)((Angles.Atan2Degrees(dir.Y, dir.X) + DegreesPerDirection / 2f) / DegreesPerDirection) % _stickDirections.Length;
        int angle = nearest * DegreesPerDirection;
        return (_stickDirections[nearest], angle > 180 ? angle - 360 : angle);
    }

    /// <summary>Returns a new list, so that callers can add or remove monsters while enumerating it.</summary>
    private static List<BattleMonster> GetOwnedMonsters(BattleHero hero) =>
        hero.CurScene.GetAllMonster().FindAll(monster => monster.MasterId == hero.EntityIndex);
}
