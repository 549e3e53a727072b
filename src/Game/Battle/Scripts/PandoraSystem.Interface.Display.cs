namespace Frameward.Game.Battle.Scripts;

// What scripts put above units, on boss bars and buttons, and into the panels that the views draw. None of it changes the battle.
public static partial class PandoraSystem
{
    public static void ShowHud(int unitId, HUD_TYPE hudType, bool isShow) => GetUnit(unitId)?.SetHudVisible(hudType, isShow);
    public static void SetUnitHudVisible(int entityId, HUD_TYPE hudType, bool isVisible) => ShowHud(entityId, hudType, isVisible);

    /// <summary>Shows the name of a buff.</summary>
    public static void SetBuffHudTip(int unitId, int buffId)
    {
        if (BuffHud(unitId) is { } hud && DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0) is { } buff)
            Shown(hud).SetText(LanguagesConfig.TextOf(buff.name));
    }

    public static void SetBuffProgress(int unitId, int current, int max)
    {
        if (BuffHud(unitId) is { } hud)
            Shown(hud).SetProgress(current, max);
    }

    public static void SetBuffProgressAutoChange(int unitId, bool isAutoChange, int step = 0, int changeDirection = 0) =>
        BuffHud(unitId)?.SetAutoHandle(isAutoChange, step, changeDirection);

    public static void SetUnitHudTime(int unitId, bool isBack, int time, string? hudResName = null) =>
        BattleHelper.SetHudCountTime(Actor(unitId), true, isBack, time, hudResName);

    public static void SetUnitHudTextCountdown(int unitId, int time) => BattleHelper.SetHudTextCountTime(Actor(unitId), true, time);
    public static void SetUnitHudImg(int unitId, string? imgUrl, int time) => GetUnit(unitId)?.ShowHudTipImg(imgUrl ?? "", time);

    /// <summary>The content is the key of a text.</summary>
    public static void SetUnitTipHudText(int unitId, string? content, int time) => GetUnit(unitId)?.ShowHudTipTxt(LanguagesConfig.TextOf(content), time);

    public static void UnitShowBubble(int unitId, int bubbleId)
    {
        if (bubbleId != 0)
            GetUnit(unitId)?.ShowBubblet(bubbleId);
    }

    public static void SetUnitCircleCountdownImg(int entityId, string? icon) => Hud<UnitCircleCountdownHud>(entityId, HUD_TYPE.CircleCountdown)?.SetIcon(icon);

    public static void SetUnitCircleCountdownProgress(int entityId, int current, int max) =>
        Hud<UnitHud>(entityId, HUD_TYPE.CircleCountdown)?.SetProgress(current, max);

    public static void SetUnitEnergyProgress(int entityId, int current, int max)
    {
        Hud<UnitHud>(entityId, HUD_TYPE.Energy)?.SetProgress(current, max);
        ShowHud(entityId, HUD_TYPE.Energy, true);
    }

    public static void ShowStatusWarnHud(int entityId, StatusWarnHudType runType, int cur, int max, string? icon, string? tip, string? effect, int direction)
    {
        if (WarnHud(entityId) is not { } hud)
            return;
        hud.SetRunType(runType, direction);
        hud.SetProgress(cur, max);
        hud.SetTip(tip);
        hud.SetEffect(effect);
        hud.SetIcon(icon);
        hud.SetActive(true);
    }

    public static void HideStatusWarnHudTip(int entityId) => WarnHud(entityId)?.SetTip("");
    public static void ShowStatusWarnEffect(int entityId, bool isShow) => WarnHud(entityId)?.SetEffectActive(isShow);
    public static void DestroyStatusWarnEffect(int entityId) => WarnHud(entityId)?.DestroyEffect();

    /// <summary>With a hero, the name says whom the monster follows.</summary>
    public static void SetMonsterName(int monsterUnitId, int roleUnitId, bool bShow)
    {
        if (Monster(monsterUnitId) is { } monster)
            BattleHelper.SetActorName(monster, bShow, bShow ? NameOf(monster, Hero(roleUnitId)) : null);
    }

    public static void ShowBossTips(string? tips) => BattleHelper.ShowBossTip1(tips);

    public static void SetBossStyleCustomImgEnable(int entityId, string? iconRes, bool enable)
    {
        if (Monster(entityId) is { HpStyle: BattleHpStyle.Boss } monster)
            BattleView.Ornament.SetBossStyleCustomImg(monster, iconRes, enable);
    }

    public static void SetBossRageProgress(int unitId, int current, int max, int time = 0)
    {
        if (Monster(unitId) is { monsterData.config.ragevalueOn: true })
            BattleView.Ornament.SetBossRageProgress(unitId, current, max, time);
    }

    /// <summary>An icon by a monster's bar that fills as one of its mechanisms comes round. The hash names it: see <see cref="GetBundleHash"/>.</summary>
    public static void SetCycleUiMechData(int entityId, int mechHash, string? icon, string? tip, string? lblContent, int cur, int max)
    {
        if (IsMonster(entityId))
            BattleManager.Instance.SetEntityCycleSysMech(entityId, mechHash, icon, tip, lblContent, max == 0 ? 0 : (float)cur / max);
    }

    public static void HideCycleUiMechData(int entityId, int mechHash)
    {
        if (IsMonster(entityId))
            BattleManager.Instance.ShowEntityBuffSysMech(entityId, mechHash, false);
    }

    /// <summary>Lights up the button of a skill. Like all members for buttons, it acts only on the client that plays the hero.</summary>
    public static void ShowSkillActiveEff(int heroEntityId, int initSkillId, bool isShow)
    {
        if (OwnSlot(heroEntityId, initSkillId) is { } slot)
            GameLuaBridge.ShowSkillActiveEff(slot, isShow);
    }

    public static void ShowSkillSlotActiveEffect(int unitId, int skillSlotId, bool isShow)
    {
        if (OwnHero(unitId) != null)
            GameLuaBridge.ShowSkillActiveEff(skillSlotId, isShow);
    }

    public static void SetSoftSkillImg(int entityId, string? res)
    {
        if (OwnHero(entityId) != null)
            GameLuaBridge.SetSoftSkillImg(res);
    }

    public static void SetSlotVisibleWithSlotId(int unitId, int slotId, bool isShow, int duration = -1) =>
        OwnHero(unitId)?.SetSlotVisibleWithSlotId(slotId, isShow, duration);

    public static void SetSlotVisibleWithSkillId(int unitId, int skillId, bool isVisible) => OwnHero(unitId)?.SetSlotVisibleWithSkillId(skillId, isVisible);

    /// <summary>Greys the button of a skill, or gives it back.</summary>
    public static void ChangeUnitSkillStatus(int unitId, int skillId, bool status)
    {
        if (OwnSlot(unitId, skillId) is not { } slot)
            return;
        var greyed = Hero(unitId)!.SkillController.m_SlotDisableIconList;
        if (status)
            greyed.Remove(slot);
        else if (!greyed.Contains(slot))
            greyed.Add(slot);
        GameLuaBridge.ShowSkillFreeStatus(slot, status);
    }

    public static void ChangeUIPosAlpha(float alphaValue, int[]? posArray)
    {
        if (posArray is [_, ..])
            GameLuaBridge.SkillActionUIAlphe([.. posArray], alphaValue);
    }

    public static void UpdateEntityHpInfo(int unitId)
    {
        if (Hero(unitId) is { } hero)
            BattleManager.Instance.UpdateRoleHpInfo(hero.GetRoleId(), hero.Attr.HP, hero.Attr.GetMaxHp(), hero.ShieldController.AllShieldHP);
    }

    public static void UpdatePandora30211(int maxCount, int cdTime, int ownerId) =>
        GameLuaBridge.SendLuaLogicEvent("Battle_UpdatePandora30211", maxCount, cdTime, ownerId);

    public static void UpdatePandora30213(int lifetime) => GameLuaBridge.SendLuaLogicEvent("Battle_UpdatePandora30213", lifetime);

    public static void SetKillMonsterNum(int num, int count) => GameLuaBridge.SetKillMonsterNum(num, count);
    public static void ShowCountDownRaid(int countTime) => GameLuaBridge.ShowCountDownRaid(countTime);
    public static void ShowCountTimeWoodenMan(string? uid, int totalTime, bool isShow) => GameLuaBridge.ShowCountTimeWoodenMan(uid, totalTime, isShow);
    public static void UpdateWoodenMan(string? uid, int num) => GameLuaBridge.UpdateWoodenMan(uid, num);
    public static void ShowNeedBallColor(string? uid, int totalTime, int idx) => GameLuaBridge.ShowNeedBallColor(uid, totalTime, idx);
    public static void ShowNeedBallColorEffect(string? uid, bool finish, int time) => GameLuaBridge.ShowNeedBallColorEffect(uid, finish, time);
    public static void HideNeedBallColor(string? uid) => GameLuaBridge.HideNeedBallColor(uid);
    public static void ShowClickRemoveBearUI(int totaleTime) => GameLuaBridge.ShowClickRemoveBearUI(totaleTime);
    public static void HideClickRemoveBearUI() => GameLuaBridge.HideClickRemoveBearUI();
    public static void UpdateClickRemoveBearUI(int progress, int totale) => GameLuaBridge.UpdateClickRemoveBearUI(progress, totale);
    public static void IsSuccClickRemoveBear(bool isSucc) => GameLuaBridge.IsSuccClickRemoveBear(isSucc);
    public static void UpdateTimeSpaceGateUI(string? uid, int progress, int totaleTime) => GameLuaBridge.UpdateTimeSpaceGateUI(uid, progress, totaleTime);
    public static void SetRoomDownTime(bool isShow, int time) => GameLuaBridge.SetRoomDownTime(isShow, time);
    public static void SetCustomDownTime(bool isShow, int time) => GameLuaBridge.SetCustomDownTime(isShow, time);

    public static void UpdateTimeUICountdown(string? uid, bool isShow, int progress, int totalTime, string? info = null, int idx = 1) =>
        GameLuaBridge.UpdateTimeUICountdown(uid, isShow, progress, totalTime, info, idx);

    private static T? Hud<T>(int unitId, HUD_TYPE type) where T : UnitHud => GetUnit(unitId)?.GetHud<T>(type);
    private static UnitBuffHud? BuffHud(int unitId) => Hud<UnitBuffHud>(unitId, HUD_TYPE.Buff);
    private static UnitStatusWarnHud? WarnHud(int unitId) => Hud<UnitStatusWarnHud>(unitId, HUD_TYPE.StatusWarn);

    private static int? OwnSlot(int heroId, int skillId) =>
        skillId != 0 && OwnHero(heroId)?.GetSkillSlotWithId(skillId, true, true) is { } slot and not -1 ? slot : null;

    private static UnitBuffHud Shown(UnitBuffHud hud)
    {
        if (!hud.IsActive)
            hud.SetActive(true);
        return hud;
    }

    private static string NameOf(BattleMonster monster, BattleHero? followed)
    {
        string name = monster.GetName() is [_, ..] own ? own : LanguagesConfig.TextOf(monster.monsterData.config.name);
        return followed == null ? name : DataManager.GetContainer<LanguagesConfig>().GetText("MonsterFollow", name, followed.PlayerData?.RoleName);
    }
}
