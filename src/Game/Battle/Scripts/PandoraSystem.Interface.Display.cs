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

// What scripts put above units, on boss bars and buttons, and into the panels that the views draw. None of it changes the battle.
public static partial class PandoraSystem
{
    /// <summary>Shows or hides one of the signs above a unit.</summary>
    public static void ShowHud(int unitId, HUD_TYPE hudType, bool isShow) => GetUnit(unitId)?.SetHudVisible(hudType, isShow);

    /// <summary>The same as <see cref="ShowHud"/>.</summary>
    public static void SetUnitHudVisible(int entityId, HUD_TYPE hudType, bool isVisible) => ShowHud(entityId, hudType, isVisible);

    /// <summary>Shows the name of a buff above a unit.</summary>
    public static void SetBuffHudTip(int unitId, [RefersTo(typeof(BuffConfig))] int buffId)
    {
        if (GetBuffHud(unitId) is { } hud && DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0) is { } buff)
            ActivateHud(hud).SetText(LanguagesConfig.GetTextOrEmpty(buff.name));
    }

    /// <summary>Sets the buff bar above a unit to current of max.</summary>
    public static void SetBuffProgress(int unitId, int current, int max)
    {
        if (GetBuffHud(unitId) is { } hud)
            ActivateHud(hud).SetProgress(current, max);
    }

    /// <summary>Lets the buff bar move by itself, by step of its units a second: up for changeDirection 1, else down.</summary>
    public static void SetBuffProgressAutoChange(int unitId, bool isAutoChange, int step = 0, int changeDirection = 0) =>
        GetBuffHud(unitId)?.SetAutoHandle(isAutoChange, step, changeDirection);

    /// <summary>Counts ms above an actor, down to 0 if isBack; a time of 0 ends it. The resource is a font for the digits.</summary>
    public static void SetUnitHudTime(int unitId, bool isBack, int time, string? hudResName = null) =>
        BattleHelper.SetHudCountTime(GetActor(unitId), true, isBack, time, hudResName);

    /// <summary>Counts so many ms down above an actor, as a text; 0 ends it.</summary>
    public static void SetUnitHudTextCountdown(int unitId, int time) => BattleHelper.SetHudTextCountTime(GetActor(unitId), true, time);

    /// <summary>Shows a picture of UI/Atlas/Atlas_BattleFloat above a unit for so many ms.</summary>
    public static void SetUnitHudImg(int unitId,
        [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BATTLE_FLOAT)] string? imgUrl, int time) =>
            GetUnit(unitId)?.ShowHudTipImg(imgUrl ?? "", time);

    /// <summary>Shows a text above a unit for so many ms. The content is its language key.</summary>
    public static void SetUnitTipHudText(int unitId, string? content, int time) =>
        GetUnit(unitId)?.ShowHudTipTxt(LanguagesConfig.GetTextOrEmpty(content), time);

    /// <summary>Lets a unit say the line of a row of BattleBubbletsConfig.</summary>
    public static void UnitShowBubble(int unitId, int bubbleId)
    {
        if (bubbleId != 0)
            GetUnit(unitId)?.ShowBubblet(bubbleId);
    }

    /// <summary>Sets the picture in the ring above a unit, by its name in UI/Atlas/Atlas_BuffIcon.</summary>
    public static void SetUnitCircleCountdownImg(int entityId, string? icon) =>
        GetHud<UnitCircleCountdownHud>(entityId, HUD_TYPE.CircleCountdown)?.SetIcon(icon);

    /// <summary>Sets the ring above a unit to current of max.</summary>
    public static void SetUnitCircleCountdownProgress(int entityId, int current, int max) =>
        GetHud<UnitHud>(entityId, HUD_TYPE.CircleCountdown)?.SetProgress(current, max);

    /// <summary>Shows the energy bar above a unit, at current of max.</summary>
    public static void SetUnitEnergyProgress(int entityId, int current, int max)
    {
        GetHud<UnitHud>(entityId, HUD_TYPE.Energy)?.SetProgress(current, max);
        ShowHud(entityId, HUD_TYPE.Energy, true);
    }

    /// <summary>
    /// Shows that a state builds up or runs out, at cur of max. For the runType Time it moves by itself, in ms: up for direction 1, else down.
    /// The icon is a name in UI/Atlas/Atlas_BuffIcon, the tip a text.
    /// </summary>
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

    /// <summary>Takes away the text of <see cref="ShowStatusWarnHud"/>.</summary>
    public static void HideStatusWarnHudTip(int entityId) => GetStatusWarnHud(entityId)?.SetTip("");

    /// <summary>Shows or hides the effect of <see cref="ShowStatusWarnHud"/>.</summary>
    public static void ShowStatusWarnEffect(int entityId, bool isShow) => GetStatusWarnHud(entityId)?.SetEffectActive(isShow);

    /// <summary>Ends the effect of <see cref="ShowStatusWarnHud"/>.</summary>
    public static void DestroyStatusWarnEffect(int entityId) => GetStatusWarnHud(entityId)?.DestroyEffect();

    /// <summary>Shows a monster's name above it or hides it. With a hero, the name says whom the monster follows.</summary>
    public static void SetMonsterName(int monsterUnitId, int roleUnitId, bool bShow)
    {
        if (GetMonster(monsterUnitId) is { } monster)
            BattleHelper.SetActorName(monster, bShow, bShow ? GetDisplayName(monster, GetHero(roleUnitId)) : null);
    }

    /// <summary>Shows a text about a boss. It is named by its language key.</summary>
    public static void ShowBossTips(string? tips) => BattleHelper.ShowBossTip1(tips);

    /// <summary>Shows or hides a picture of UI/Atlas/Atlas_BuffIcon at a boss's bar.</summary>
    public static void SetBossStyleCustomImgEnable(int entityId, string? iconRes, bool enable)
    {
        if (GetMonster(entityId) is { HpStyle: BattleHpStyle.Boss } monster)
            BattleView.Ornament.SetBossStyleCustomImg(monster, iconRes, enable);
    }

    /// <summary>
    /// Moves the rage bar of a boss to current of max, within the given time in ms. The monster's row
    /// in MonstersConfig must have "ragevalueOn": true, or nothing is shown.
    /// </summary>
    public static void SetBossRageProgress(int unitId, int current, int max, int time = 0)
    {
        if (GetMonster(unitId) is { monsterData.config.ragevalueOn: true })
            BattleView.Ornament.SetBossRageProgress(unitId, current, max, time);
    }

    /// <summary>An icon at a boss's bar that fills as one of its mechanisms comes round. The hash names it: see <see cref="GetBundleHash"/>.</summary>
    public static void SetCycleUiMechData(int entityId, int mechHash,
        [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUFF_ICON)] string? icon,
        string? tip, string? lblContent, int cur, int max)
    {
        if (IsMonster(entityId))
            BattleManager.Instance.SetEntityCycleSysMech(entityId, mechHash, icon, tip, lblContent, max == 0 ? 0 : (float)cur / max);
    }

    /// <summary>Hides the icon of <see cref="SetCycleUiMechData"/>.</summary>
    public static void HideCycleUiMechData(int entityId, int mechHash)
    {
        if (IsMonster(entityId))
            BattleManager.Instance.ShowEntityBuffSysMech(entityId, mechHash, false);
    }

    /// <summary>Lights up the button of a skill. Like all functions for buttons, it acts only on the client that plays the hero.</summary>
    public static void ShowSkillActiveEff(int heroEntityId, [RefersTo(typeof(SkillConfig), IsInitialSkill = true)] int initSkillId, bool isShow)
    {
        if (FindLocalSkillSlot(heroEntityId, initSkillId) is { } slot)
            GameLuaBridge.ShowSkillActiveEff(slot, isShow);
    }

    /// <summary>Lights up the button of a slot.</summary>
    public static void ShowSkillSlotActiveEffect(int unitId, int skillSlotId, bool isShow)
    {
        if (GetLocalHero(unitId) != null)
            GameLuaBridge.ShowSkillActiveEff(skillSlotId, isShow);
    }

    /// <summary>Sets the picture that stands for soft cancels.</summary>
    public static void SetSoftSkillImg(int entityId, string? res)
    {
        if (GetLocalHero(entityId) != null)
            GameLuaBridge.SetSoftSkillImg(res);
    }

    /// <summary>Shows or hides the button of a slot for so many ms, or for good with -1.</summary>
    public static void SetSlotVisibleWithSlotId(int unitId, int slotId, bool isShow, int duration = -1) =>
        GetLocalHero(unitId)?.SetSlotVisibleWithSlotId(slotId, isShow, duration);

    /// <summary>Shows or hides the button of a skill.</summary>
    public static void SetSlotVisibleWithSkillId(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, bool isVisible) =>
        GetLocalHero(unitId)?.SetSlotVisibleWithSkillId(skillId, isVisible);

    /// <summary>Greys the button of a skill for a status of false, or gives it back. The skill can be cast all the same.</summary>
    public static void ChangeUnitSkillStatus(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, bool status)
    {
        if (FindLocalSkillSlot(unitId, skillId) is not { } slot)
            return;
        var disabledSlots = GetHero(unitId)!.SkillController.m_SlotDisableIconList;
        if (status)
            disabledSlots.Remove(slot);
        else if (!disabledSlots.Contains(slot))
            disabledSlots.Add(slot);
        GameLuaBridge.ShowSkillFreeStatus(slot, status);
    }

    /// <summary>Sets how opaque the buttons at some places are, from 0 to 1.</summary>
    public static void ChangeUIPosAlpha(float alphaValue, int[]? posArray)
    {
        if (posArray is [_, ..])
            GameLuaBridge.SkillActionUIAlphe([.. posArray], alphaValue);
    }

    /// <summary>Has a hero's HP and shields shown anew.</summary>
    public static void UpdateEntityHpInfo(int unitId) => GetHero(unitId)?.UpdateHpViews();

    /// <summary>Tells the views so, as the event Battle_UpdatePandora30211 with these arguments.</summary>
    public static void UpdatePandora30211(int maxCount, int cdTime, int ownerId) =>
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.UpdatePandora30211, maxCount, cdTime, ownerId);

    /// <summary>Tells the views so, as the event Battle_UpdatePandora30213 with this argument.</summary>
    public static void UpdatePandora30213(int lifetime) => GameLuaBridge.SendLuaLogicEvent(ViewEvents.UpdatePandora30213, lifetime);

    /// <summary>Shows how many monsters of how many are slain.</summary>
    public static void SetKillMonsterNum(int num, int count) => GameLuaBridge.SetKillMonsterNum(num, count);

    /// <summary>Shows a count-down of so many seconds.</summary>
    public static void ShowCountDownRaid(int countTime) => GameLuaBridge.ShowCountDownRaid(countTime);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void ShowCountTimeWoodenMan(string? uid, int totalTime, bool isShow) => GameLuaBridge.ShowCountTimeWoodenMan(uid, totalTime, isShow);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void UpdateWoodenMan(string? uid, int num) => GameLuaBridge.UpdateWoodenMan(uid, num);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void ShowNeedBallColor(string? uid, int totalTime, int idx) => GameLuaBridge.ShowNeedBallColor(uid, totalTime, idx);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void ShowNeedBallColorEffect(string? uid, bool finish, int time) => GameLuaBridge.ShowNeedBallColorEffect(uid, finish, time);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void HideNeedBallColor(string? uid) => GameLuaBridge.HideNeedBallColor(uid);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void ShowClickRemoveBearUI(int totaleTime) => GameLuaBridge.ShowClickRemoveBearUI(totaleTime);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void HideClickRemoveBearUI() => GameLuaBridge.HideClickRemoveBearUI();

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void UpdateClickRemoveBearUI(int progress, int totale) => GameLuaBridge.UpdateClickRemoveBearUI(progress, totale);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void IsSuccClickRemoveBear(bool isSucc) => GameLuaBridge.IsSuccClickRemoveBear(isSucc);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void UpdateTimeSpaceGateUI(string? uid, int progress, int totaleTime) => GameLuaBridge.UpdateTimeSpaceGateUI(uid, progress, totaleTime);

    /// <summary>Shows the room's clock, with so many ms left, or hides it.</summary>
    public static void SetRoomDownTime(bool isShow, int time) => GameLuaBridge.SetRoomDownTime(isShow, time);

    /// <summary>Shows a clock of the script's own, with so many ms left, or hides it.</summary>
    public static void SetCustomDownTime(bool isShow, int time) => GameLuaBridge.SetCustomDownTime(isShow, time);

    /// <summary>Calls the function of this name in CsharpBridge.</summary>
    public static void UpdateTimeUICountdown(string? uid, bool isShow, int progress, int totalTime, string? info = null, int idx = 1) =>
        GameLuaBridge.UpdateTimeUICountdown(uid, isShow, progress, totalTime, info, idx);

    private static T? GetHud<T>(int unitId, HUD_TYPE type) where T : UnitHud => GetUnit(unitId)?.GetHud<T>(type);
    private static UnitBuffHud? GetBuffHud(int unitId) => GetHud<UnitBuffHud>(unitId, HUD_TYPE.Buff);
    private static UnitStatusWarnHud? GetStatusWarnHud(int unitId) => GetHud<UnitStatusWarnHud>(unitId, HUD_TYPE.StatusWarn);

    private static int? FindLocalSkillSlot(int heroId, int skillId) =>
        skillId != 0 && GetLocalHero(heroId)?.GetSkillSlotWithId(skillId, true, true) is { } slot and not -1 ? slot : null;

    private static UnitBuffHud ActivateHud(UnitBuffHud hud)
    {
        if (!hud.IsActive)
            hud.SetActive(true);
        return hud;
    }

    private static string GetDisplayName(BattleMonster monster, BattleHero? followed)
    {
        string name = monster.GetName() is [_, ..] own ? own : LanguagesConfig.GetTextOrEmpty(monster.monsterData.config.name);
        return followed == null ? name : DataManager.GetContainer<LanguagesConfig>()
            .GetText(nameof(LanguageKey.MonsterFollow), name, followed.PlayerData?.RoleName);
    }
}
