using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Scripts;

// Functions for the bars above units, the boss bars, the skill buttons and the battle UI. Nothing in this file affects the simulation.
public static partial class PandoraSystem
{
    /// <summary>Shows or hides a HUD element above a unit. A hidden HP bar stays hidden until this function shows it again.</summary>
    public static void ShowHud(int unitId, HUD_TYPE hudType, bool isShow)
    {
        GetHud<UnitHpHud>(unitId, hudType)?.IsHiddenByScript = !isShow;
        GetUnit(unitId)?.SetHudVisible(hudType, isShow);
    }

    /// <summary>Shows or hides a HUD element above a unit. The same as <see cref="ShowHud"/>.</summary>
    public static void SetUnitHudVisible(int entityId, HUD_TYPE hudType, bool isVisible) => ShowHud(entityId, hudType, isVisible);

    /// <summary>Shows the name of a buff above a unit.</summary>
    public static void SetBuffHudTip(int unitId, [RefersTo(typeof(BuffConfig))] int buffId)
    {
        if (GetBuffHud(unitId) is { } hud && DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0) is { } buff)
            ActivateHud(hud).SetText(LanguagesConfig.Localize(buff.name));
    }

    /// <summary>Sets the value and the maximum of the buff bar above a unit.</summary>
    public static void SetBuffProgress(int unitId, int current, int max)
    {
        if (GetBuffHud(unitId) is { } hud)
            ActivateHud(hud).SetProgress(current, max);
    }

    /// <summary>Sets whether the buff bar changes automatically.</summary>
    /// <param name="step">The change per second.</param>
    /// <param name="changeDirection">1 fills the bar. Any other value drains it.</param>
    public static void SetBuffProgressAutoChange(int unitId, bool isAutoChange, int step = 0, int changeDirection = 0) =>
        GetBuffHud(unitId)?.SetAutoHandle(isAutoChange, step, changeDirection);

    /// <summary>Shows or hides a timer above an actor.</summary>
    /// <param name="isBack">If true, the timer counts down, otherwise up.</param>
    /// <param name="time">The time in ms. 0 hides the timer.</param>
    /// <param name="hudResName">The font of the digits.</param>
    public static void SetUnitHudTime(int unitId, bool isBack, int time, string? hudResName = null) =>
        BattleHelper.SetHudCountTime(GetActor(unitId), true, isBack, time, hudResName);

    /// <summary>Shows or hides a text countdown above an actor.</summary>
    /// <param name="time">The time in ms, or 0 to hide the countdown.</param>
    public static void SetUnitHudTextCountdown(int unitId, int time) => BattleHelper.SetHudTextCountTime(GetActor(unitId), true, time);

    /// <summary>Shows an image above a unit for a limited time.</summary>
    /// <param name="imgUrl">The name of an image in UI/Atlas/Atlas_BattleFloat.</param>
    /// <param name="time">The duration in ms.</param>
    public static void SetUnitHudImg(int unitId,
        [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BATTLE_FLOATING_TEXT)] string? imgUrl, int time) =>
            GetUnit(unitId)?.ShowHudTipImg(imgUrl ?? "", time);

    /// <summary>Shows text above a unit for a limited time.</summary>
    /// <param name="content">The localization key of the text.</param>
    /// <param name="time">The duration in ms.</param>
    public static void SetUnitTipHudText(int unitId, string? content, int time) =>
        GetUnit(unitId)?.ShowHudTipTxt(LanguagesConfig.Localize(content), time);

    /// <summary>Shows a speech bubble above a unit. bubbleId is the id of the text in BattleBubbletsConfig.</summary>
    public static void UnitShowBubble(int unitId, int bubbleId)
    {
        if (bubbleId != 0)
            GetUnit(unitId)?.ShowBubblet(bubbleId);
    }

    /// <summary>
    /// Sets the icon in the circular countdown above a unit. The countdown is hidden until you call ShowHud(unit, HUD_TYPE.CircleCountdown, true).
    /// </summary>
    /// <param name="icon">The name of an image in UI/Atlas/Atlas_BuffIcon.</param>
    public static void SetUnitCircleCountdownImg(int entityId, string? icon) =>
        GetHud<UnitCircleCountdownHud>(entityId, HUD_TYPE.CircleCountdown)?.SetIcon(icon);

    /// <summary>
    /// Sets the value and the maximum of the circular countdown above a unit. The countdown is hidden until you call
    /// ShowHud(unit, HUD_TYPE.CircleCountdown, true).
    /// </summary>
    public static void SetUnitCircleCountdownProgress(int entityId, int current, int max) =>
        GetHud<UnitHud>(entityId, HUD_TYPE.CircleCountdown)?.SetProgress(current, max);

    /// <summary>Shows the energy bar above a unit, and sets the bar's value and maximum.</summary>
    public static void SetUnitEnergyProgress(int entityId, int current, int max)
    {
        GetHud<UnitHud>(entityId, HUD_TYPE.Energy)?.SetProgress(current, max);
        ShowHud(entityId, HUD_TYPE.Energy, true);
    }

    /// <summary>Shows a warning bar above a unit.</summary>
    /// <param name="runType">If this is StatusWarnHudType.Time, the bar fills or empties by itself, and cur and max are in ms.</param>
    /// <param name="icon">The name of an image in UI/Atlas/Atlas_BuffIcon.</param>
    /// <param name="tip">The displayed text.</param>
    /// <param name="effect">A visual effect to spawn on the unit.</param>
    /// <param name="direction">Only used with StatusWarnHudType.Time. 1 fills the bar, any other value empties it.</param>
    public static void ShowStatusWarnHud(int entityId, StatusWarnHudType runType, int cur, int max, string? icon, string? tip, string? effect, int direction)
    {
        if (GetStatusWarnHud(entityId) is not { } hud)
            return;
        hud.SetRunType(runType, direction);
        hud.SetProgress(cur, max);
        hud.SetTip(tip);
        hud.SetEffect(effect);
        hud.SetIcon(icon);
        hud.SetActive(true);
    }

    /// <summary>Clears the text shown by <see cref="ShowStatusWarnHud"/>.</summary>
    public static void HideStatusWarnHudTip(int entityId) => GetStatusWarnHud(entityId)?.SetTip("");

    /// <summary>Shows or hides the visual effect that <see cref="ShowStatusWarnHud"/> spawned on the unit.</summary>
    public static void ShowStatusWarnEffect(int entityId, bool isShow) => GetStatusWarnHud(entityId)?.SetEffectActive(isShow);

    /// <summary>Destroys the visual effect that <see cref="ShowStatusWarnHud"/> spawned on the unit.</summary>
    public static void DestroyStatusWarnEffect(int entityId) => GetStatusWarnHud(entityId)?.DestroyEffect();

    /// <summary>Shows or hides the name above a monster.</summary>
    /// <param name="roleUnitId">If this is the id of a hero, the name of the hero is added to the text, for example "Wolf, following Anna".</param>
    public static void SetMonsterName(int monsterUnitId, int roleUnitId, bool bShow)
    {
        if (GetMonster(monsterUnitId) is { } monster)
            BattleHelper.SetActorName(monster, bShow, bShow ? GetDisplayName(monster, GetHero(roleUnitId)) : null);
    }

    /// <summary>Shows a message about a boss. The text is a localization key.</summary>
    public static void ShowBossTips(string? tips) => BattleHelper.ShowBossTip1(tips);

    /// <summary>
    /// Shows or hides an image from UI/Atlas/Atlas_BuffIcon next to a boss HP bar. Only works for monsters with hpStyle 1 (Boss) in MonstersConfig.
    /// </summary>
    public static void SetBossStyleCustomImgEnable(int entityId, string? iconRes, bool enable)
    {
        if (GetMonster(entityId) is { HpStyle: BattleHpStyle.Boss } monster)
            BattleView.Ornament.SetBossStyleCustomImg(monster, iconRes, enable);
    }

    /// <summary>
    /// Sets the value and the maximum of a boss's rage bar. The bar moves to the new value over the given time in ms. Only works for monsters with ragevalueOn
    /// in MonstersConfig.
    /// </summary>
    public static void SetBossRageProgress(int unitId, int current, int max, int time = 0)
    {
        if (GetMonster(unitId) is { monsterData.config.ragevalueOn: true })
            BattleView.Ornament.SetBossRageProgress(unitId, current, max, time);
    }

    /// <summary>
    /// Shows or updates an icon with a progress ring for a boss mechanic. lblContent is always shown with the icon, but tip is only shown while the icon is
    /// pressed. Create the icon's id (mechHash) with <see cref="GetBundleHash"/>.
    /// </summary>
    public static void SetCycleUiMechData(int entityId, int mechHash,
        [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUFF_ICON)] string? icon,
        string? tip, string? lblContent, int cur, int max)
    {
        if (IsMonster(entityId))
            BattleManager.Instance.SetEntityCycleSysMech(entityId, mechHash, icon, tip, lblContent, max == 0 ? 0 : (float)cur / max);
    }

    /// <summary>Hides an icon shown by <see cref="SetCycleUiMechData"/>.</summary>
    public static void HideCycleUiMechData(int entityId, int mechHash)
    {
        if (IsMonster(entityId))
            BattleManager.Instance.ShowEntityBuffSysMech(entityId, mechHash, false);
    }

    /// <summary>Highlights a skill button. Like all functions for skill buttons, this only affects the client of the player who controls the hero.</summary>
    public static void ShowSkillActiveEff(int heroEntityId, [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] int initSkillId, bool isShow)
    {
        if (FindLocalHeroSkillSlot(heroEntityId, initSkillId) is { } slot)
            ShowSkillSlotActiveEffect(heroEntityId, slot, isShow);
    }

    /// <summary>Highlights the button of a slot.</summary>
    public static void ShowSkillSlotActiveEffect(int unitId, int skillSlotId, bool isShow)
    {
        if (GetHeroIfLocal(unitId) is not { } hero)
            return;
        hero.SkillController.HighlightedSlots.Remove(skillSlotId);
        if (isShow)
            hero.SkillController.HighlightedSlots.Add(skillSlotId);
        GameLuaBridge.ShowSkillActiveEff(skillSlotId, isShow);
    }

    /// <summary>Sets the icon for soft cancels, which interrupt the current skill to cast another one. The UI of the sample game ignores this call.</summary>
    public static void SetSoftSkillImg(int entityId, string? res)
    {
        if (GetHeroIfLocal(entityId) != null)
            GameLuaBridge.SetSoftSkillImg(res);
    }

    /// <summary>Shows or hides the button of a slot.</summary>
    /// <param name="duration">The duration in ms. -1 = unlimited.</param>
    public static void SetSlotVisibleWithSlotId(int unitId, int slotId, bool isShow, int duration = -1) =>
        GetHeroIfLocal(unitId)?.SetSlotVisibleWithSlotId(slotId, isShow, duration);

    /// <summary>Shows or hides the button of a skill.</summary>
    public static void SetSlotVisibleWithSkillId(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, bool isVisible) =>
        GetHeroIfLocal(unitId)?.SetSlotVisibleWithSkillId(skillId, isVisible);

    /// <summary>Greys out a skill's button if status is false, otherwise restores it. The skill can still be cast either way.</summary>
    public static void ChangeUnitSkillStatus(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, bool status)
    {
        if (FindLocalHeroSkillSlot(unitId, skillId) is not { } slot)
            return;
        var disabledSlots = GetHero(unitId)!.SkillController.m_SlotDisableIconList;
        if (status)
            disabledSlots.Remove(slot);
        else if (!disabledSlots.Contains(slot))
            disabledSlots.Add(slot);
        GameLuaBridge.ShowSkillFreeStatus(slot, status);
    }

    /// <summary>Sets the opacity of parts of the battle UI.</summary>
    /// <param name="alphaValue">The opacity from 0 to 1.</param>
    /// <param name="posArray">The parts to change: 1 for the hero's status, 2 for the joystick, 3 for the skill buttons.</param>
    public static void ChangeUIPosAlpha(float alphaValue, int[]? posArray)
    {
        if (posArray is [_, ..])
            GameLuaBridge.SkillActionUIAlphe([.. posArray], alphaValue);
    }

    /// <summary>Updates the display of a hero's HP and shields.</summary>
    public static void UpdateEntityHpInfo(int unitId) => GetHero(unitId)?.UpdateHpViews();

    /// <summary>Sends the event Battle_UpdatePandora30211 with the given arguments to the UI.</summary>
    public static void UpdatePandora30211(int maxCount, int cdTime, int ownerId) =>
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.UpdatePandora30211, maxCount, cdTime, ownerId);

    /// <summary>Sends the event Battle_UpdatePandora30213 with the given lifetime in ms to the UI.</summary>
    public static void UpdatePandora30213(int lifetime) => GameLuaBridge.SendLuaLogicEvent(ViewEvents.UpdatePandora30213, lifetime);

    /// <summary>Shows how many monsters have been killed, and how many must be killed in total.</summary>
    public static void SetKillMonsterNum(int num, int count) => GameLuaBridge.SetKillMonsterNum(num, count);

    /// <summary>Shows a countdown in seconds.</summary>
    public static void ShowCountDownRaid(int countTime) => GameLuaBridge.ShowCountDownRaid(countTime);

    /// <summary>Asks the UI to show or hide the countdown of a training dummy. The UI of the sample game ignores this call.</summary>
    public static void ShowCountTimeWoodenMan(string? uid, int totalTime, bool isShow) => GameLuaBridge.ShowCountTimeWoodenMan(uid, totalTime, isShow);

    /// <summary>Calls the Lua function CsharpBridge.UpdateWoodenMan, which is empty in the sample game.</summary>
    public static void UpdateWoodenMan(string? uid, int num) => GameLuaBridge.UpdateWoodenMan(uid, num);

    /// <summary>Calls the Lua function CsharpBridge.ShowNeedBallColor, which is empty in the sample game.</summary>
    public static void ShowNeedBallColor(string? uid, int totalTime, int idx) => GameLuaBridge.ShowNeedBallColor(uid, totalTime, idx);

    /// <summary>Calls the Lua function CsharpBridge.ShowNeedBallColorEffect, which is empty in the sample game.</summary>
    public static void ShowNeedBallColorEffect(string? uid, bool finish, int time) => GameLuaBridge.ShowNeedBallColorEffect(uid, finish, time);

    /// <summary>Calls the Lua function CsharpBridge.HideNeedBallColor, which is empty in the sample game.</summary>
    public static void HideNeedBallColor(string? uid) => GameLuaBridge.HideNeedBallColor(uid);

    /// <summary>Calls the Lua function CsharpBridge.ShowClickRemoveBearUI, which is empty in the sample game.</summary>
    public static void ShowClickRemoveBearUI(int totaleTime) => GameLuaBridge.ShowClickRemoveBearUI(totaleTime);

    /// <summary>Calls the Lua function CsharpBridge.HideClickRemoveBearUI, which is empty in the sample game.</summary>
    public static void HideClickRemoveBearUI() => GameLuaBridge.HideClickRemoveBearUI();

    /// <summary>Calls the Lua function CsharpBridge.UpdateClickRemoveBearUI, which is empty in the sample game.</summary>
    public static void UpdateClickRemoveBearUI(int progress, int totale) => GameLuaBridge.UpdateClickRemoveBearUI(progress, totale);

    /// <summary>Calls the Lua function CsharpBridge.IsSuccClickRemoveBear, which is empty in the sample game.</summary>
    public static void IsSuccClickRemoveBear(bool isSucc) => GameLuaBridge.IsSuccClickRemoveBear(isSucc);

    /// <summary>Calls the Lua function CsharpBridge.UpdateTimeSpaceGateUI, which is empty in the sample game.</summary>
    public static void UpdateTimeSpaceGateUI(string? uid, int progress, int totaleTime) => GameLuaBridge.UpdateTimeSpaceGateUI(uid, progress, totaleTime);

    /// <summary>Shows or hides the room timer with the given remaining time in ms.</summary>
    public static void SetRoomDownTime(bool isShow, int time) => GameLuaBridge.SetRoomDownTime(isShow, time);

    /// <summary>
    /// Shows or hides a custom countdown with the given remaining time in ms. In the sample game, this countdown shares its UI timer with SetRoomDownTime.
    /// </summary>
    public static void SetCustomDownTime(bool isShow, int time) => GameLuaBridge.SetCustomDownTime(isShow, time);

    /// <summary>Calls the Lua function CsharpBridge.UpdateTimeUICountdown, which is empty in the sample game.</summary>
    public static void UpdateTimeUICountdown(string? uid, bool isShow, int progress, int totalTime, string? info = null, int idx = 1) =>
        GameLuaBridge.UpdateTimeUICountdown(uid, isShow, progress, totalTime, info, idx);

    /// <summary>Returns a HUD element of a unit, and creates the element if it does not exist yet.</summary>
    private static T? GetHud<T>(int unitId, HUD_TYPE type) where T : UnitHud => GetUnit(unitId)?.GetHud<T>(type);
    private static UnitBuffHud? GetBuffHud(int unitId) => GetHud<UnitBuffHud>(unitId, HUD_TYPE.Buff);
    private static UnitStatusWarnHud? GetStatusWarnHud(int unitId) => GetHud<UnitStatusWarnHud>(unitId, HUD_TYPE.StatusWarn);

    private static int? FindLocalHeroSkillSlot(int heroId, int skillId) =>
        skillId != 0 && GetHeroIfLocal(heroId)?.GetSkillSlotWithId(skillId, true, true) is { } slot and not -1 ? slot : null;

    private static UnitBuffHud ActivateHud(UnitBuffHud hud)
    {
        if (!hud.IsActive)
            hud.SetActive(true);
        return hud;
    }

    private static string GetDisplayName(BattleMonster monster, BattleHero? followed)
    {
        string name = monster.GetName() is [_, ..] own ? own : LanguagesConfig.Localize(monster.monsterData.config.name);
        return followed == null ? name : DataManager.GetContainer<LanguagesConfig>()
            .GetText(nameof(LocalizationKey.MonsterFollow), name, Label.EscapeTags(followed.PlayerData?.RoleName ?? ""));
    }
}
