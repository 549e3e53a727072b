using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Buffs;

// The visual effects and icons of a buff.
public partial class BaseBuff
{
    /// <summary>The icon starts to blink when this much time remains.</summary>
    public const int IconBlinkThresholdMs = 2750;

    protected SceneObject? m_LoopEffect;
    private SceneObject? m_HeartEffect;
    /// <summary>The effect that plays when the buff times out. It does not play when the buff is dispelled or replaced.</summary>
    private SceneObject? m_EndEffect;
    private SceneObject? m_BirthEffect;
    private int m_BuffShaderEffectId;
    private bool m_IsPlayedBornEffect;
    private int m_SysMechIndex;

    private bool IsOwnerInvisible => control.HasBuff((int)BUFF_TYPE.Invisibility);

    private bool AreEffectsHiddenFromLocalPlayer => config.visibleType == (int)BUFF_VISIBLE_TYPE.OnlyCaster && !caster.IsMainActor();

    /// <summary>How much this buff adds to the count shown on its icon. Equipment buffs add their stack count, and all others add 1.</summary>
    private int IconStackCount => BuffControl.IsEquipBuff(buffType) ? overlayNum + 1 : 1;

    public bool HasIcon => !config.isShowViewSysInfo && !(string.IsNullOrEmpty(config.icon) && string.IsNullOrEmpty(config.equipIcon));

    /// <summary>Whether the owner has a boss HP bar that shows buff icons. Not all boss HP bars do.</summary>
    private bool OwnerHasBossBuffBar => victim is BattleMonster monster && (monster.monsterType == MONSTER_TYPE.Boss || monster.IsDrangonConferenceMain());

    private bool CanIconBlink => IsEnable && victim is BattleHero && (victim.IsMainActor() || ClientPlayer.IsPvp);

    /// <param name="isFollow">Whether the effect follows the owner. Otherwise it stays at the owner's current position.</param>
    public void PlayEndEffect(bool isFollow)
    {
        if (!IsEnable || config.endEffect is not { } end)
            return;
        m_EndEffect = SpawnEffect(end.resId, end.isForceShow, config.endEffectBinding, false);
        if (!isFollow)
            m_EndEffect?.SetParent(null, keepWorldTransform: true);
    }

    /// <summary>Hides or restores the effects when the owner's invisibility changes.</summary>
    public void InvisibleBuffEnable(bool enable)
    {
        if (!IsEnable)
            return;
        SetActive(m_LoopEffect, !enable);
        SetActive(m_HeartEffect, !enable);
        SetActive(m_EndEffect, !enable);
        SetActive(m_BirthEffect, !enable);
    }

    /// <summary>Reattaches the buff's visual effects after the owner's model has changed.</summary>
    public void ChangeAvatar()
    {
        if (m_LoopEffect.Exists() && m_LoopEffect.Parent != null)
            UnitVisualEffects.AttachAndScale(m_LoopEffect, victim, config.loopEffectBinding);
        if (UnitVisualEffects.IsAttachedTo(m_HeartEffect, victim))
            UnitVisualEffects.AttachAndScale(m_HeartEffect, victim, config.heartEffectBinding);
        if (m_BuffShaderEffectId != 0)
            PlayShaderEffect(true);
        OnAvatarChange();
    }

    protected virtual void OnAvatarChange()
    {
    }

    protected virtual void PlayEffect()
    {
        if (!BattleView.IsShown || IsOwnerInvisible)
            return;
        if (!m_IsPlayedBornEffect && config.bornEffect is { } born)
        {
            m_IsPlayedBornEffect = true;
            m_BirthEffect = MarkAsSkillEffectIfAura(SpawnEffect(born.resId, born.isForceShow, config.bornEffectBinding, false));
        }
        if (m_LoopEffect.Exists())
            m_LoopEffect.Active = true;
    }

    protected virtual void AddNewEffect(SceneObject go)
    {
        if (IsOwnerInvisible)
            SetActive(go, false);
    }

    private void InitEffect()
    {
        if (config.loopEffect is not { } loop)
            return;
        m_LoopEffect = MarkAsSkillEffectIfAura(SpawnEffect(loop.resId, loop.isForceShow, config.loopEffectBinding, true));

        // The buff can start disabled because of a conflicting buff, so hide the effect until the buff is enabled.
        HideEffect();
    }

    private void PlayTickEffect()
    {
        if (config.heartEffect is { } heart)
            m_HeartEffect = MarkAsSkillEffectIfAura(SpawnEffect(heart.resId, heart.isForceShow, config.heartEffectBinding, false));
    }

    private void HideEffect()
    {
        SetActive(m_BirthEffect, false);
        if (m_LoopEffect.Exists())
            m_LoopEffect.Active = false;
    }

    private void ReleaseEffects()
    {
        UnitVisualEffects.Release(ref m_LoopEffect);
        m_HeartEffect = m_EndEffect = m_BirthEffect = null;
        m_IsPlayedBornEffect = false;
        PlayShaderEffect(false);
    }

    private SceneObject? SpawnEffect(string? resId, int isForceShow, string? binding, bool controlLife)
    {
        if (AreEffectsHiddenFromLocalPlayer || UnitVisualEffects.Spawn(victim, resId, controlLife, isForceShow == 1) is not { } effect)
            return null;
        UnitVisualEffects.AttachAndScale(effect, victim, binding);
        AddNewEffect(effect);
        return effect;
    }

    private SceneObject? MarkAsSkillEffectIfAura(SceneObject? effect)
    {
        if (IsHalo)
            BattleHelper.SetEffTypeToSkill(effect);
        return effect;
    }

    private void SetActive(SceneObject? effect, bool active)
    {
        if (UnitVisualEffects.IsAttachedTo(effect, victim))
            effect!.Active = active;
    }

    private void PlayShaderEffect(bool isPlay)
    {
        if (m_BuffShaderEffectId != 0)
            victim.Avatar.StopShaderEffect(m_BuffShaderEffectId);
        m_BuffShaderEffectId = isPlay && !string.IsNullOrEmpty(config.shaderEffect) ? victim.Avatar.PlayShaderEffect(config.shaderEffect, 0) : 0;
    }

    /// <summary>
    /// Adds the given number of icon layers to the buff bar of the hero or boss. For heroes, the icon also appears briefly above the head, but only once.
    /// </summary>
    private void AddIcon(int layers)
    {
        if (!IsEnable || !HasIcon)
            return;
        if (victim is BattleHero)
        {
            for (int i = 0; i < layers; i++)
                SendIconEventIfVisible(ViewEvents.HeroBuffIconAdded);
            string? icon = string.IsNullOrEmpty(config.equipIcon) ? config.icon : config.equipIcon;
            victim.GetHud<UnitBuffIconHud>(HUD_TYPE.BuffIcon)?.AddBuff(icon, config.isIconShowOne);
        }
        else if (OwnerHasBossBuffBar)
        {
            for (int i = 0; i < layers; i++)
                BattleView.Ornament.AddBossBuff(victim.EntityIndex, configId, skillId);
        }
    }

    private void RemoveIcons()
    {
        for (int i = IconStackCount; i > 0; i--)
            RemoveIcon();
    }

    private void RemoveIcon()
    {
        if (!HasIcon)
            return;
        if (victim is BattleHero)
            SendIconEventIfVisible(ViewEvents.HeroBuffIconRemoved);
        else if (OwnerHasBossBuffBar)
            BattleView.Ornament.RemoveBossBuff(victim.EntityIndex, configId, skillId);
    }

    private void StartIconBlinkingIfExpiring(int previousRemainingMs, int remainingMs)
    {
        if (remainingMs > IconBlinkThresholdMs || previousRemainingMs <= IconBlinkThresholdMs || !CanIconBlink)
            return;
        if (string.IsNullOrEmpty(config.equipIcon) || control.CanShowEquipBuffDisappearAni(config.equipIcon))
            SendIconEvent(ViewEvents.HeroBuffExpiring);
    }

    /// <summary>Stops the icon from blinking if the buff's total duration is extended past the blink threshold. Does not check the remaining time.</summary>
    private void StopIconBlinkingIfExtended(int previousDuration, int newDuration)
    {
        if (newDuration <= IconBlinkThresholdMs || previousDuration > IconBlinkThresholdMs || !CanIconBlink)
            return;
        if (string.IsNullOrEmpty(config.equipIcon) || control.CanStopEquipBuffDisappearAni(config.equipIcon))
            SendIconEvent(ViewEvents.HeroBuffExpiryCancelled);
    }

    private void SendIconEventIfVisible(string name)
    {
        if (victim.IsMainActor() || ClientPlayer.IsPvp || BattleManager.Instance.IsDragonConferenceLevel())
            SendIconEvent(name);
    }

    private void SendIconEvent(string name) =>
        GameLuaBridge.SendLuaLogicEvent(name, EventArg.CreateDecimalString(((BattleHero)victim).GetRoleId()), configId, skillId);

    private static void ShowViewBuff(BuffConfig config, int duration)
    {
        if (config.viewBuff != null)
            BattleView.Ornament.ShowViewBuffInfo(config, duration);
    }

    private void RemoveBattleViewBuff(int buffId)
    {
        if (config.viewBuff != null)
            BattleView.Ornament.HideViewBuffInfo(buffId);
    }

    /// <summary>Returns the stack counter above the caster, or null if the buff has none.</summary>
    private UnitBuffCountHud? GetStackCounterHud()
    {
        if (!BattleView.IsShown || string.IsNullOrEmpty(config.viewBuffCount) || !caster.IsExist())
            return null;
        bool canStack = DataManager.GetContainer<BuffStatussConfig>().CheckAddition(buffType, buffType).status == BUFF_ADDITION_STATUS.Overlay;
        return canStack ? caster.GetHud<UnitBuffCountHud>(HUD_TYPE.BuffCount) : null;
    }

    private void ShowViewBuffCount(BuffConfig config)
    {
        if (GetStackCounterHud() is not { } counter)
            return;
        counter.SetActive(true);
        counter.SetIcon(config.viewBuffCount);
        AddViewBuffCount();
    }

    private void AddViewBuffCount() => GetStackCounterHud()?.SetProgress(overlayNum + 1, config.overlayLimit);

    private void RemoveViewBuffCount() => GetStackCounterHud()?.SetActive(false);

    private void ShowBuffTipFont()
    {
        if (!string.IsNullOrEmpty(config.resId))
            BattleView.Ornament.ImgFloat(caster, victim, victim.Avatar.m_ModelObj, config.resId);
    }

    /// <summary>Shows an icon with a description next to the HP bar of a hero or boss, if enabled in the buff's config.</summary>
    private void AddMechanicIcon()
    {
        if (!config.isShowViewSysInfo)
            return;

        // Also generate the id in headless battles, so that objects created later get the same ids as on the clients.
        m_SysMechIndex = BattleHelper.GenBundleHash();
        ShowMechanicIcon();
    }

    private void ShowMechanicIcon()
    {
        BattleManager.Instance.SetEntityBuffSysMech(victim.EntityIndex, m_SysMechIndex, config.icon, LanguagesConfig.Localize(config.desc));
        BattleManager.Instance.ShowEntityBuffSysMech(victim.EntityIndex, m_SysMechIndex, true);
    }

    private void SetMechanicIconEnabled(bool isActive)
    {
        if (config.isShowViewSysInfo)
            BattleManager.Instance.SetEntityBuffSysMechDisable(victim.EntityIndex, m_SysMechIndex, !isActive, isActive ? "" : config.cBuffDisDes);
    }

    private void HideMechanicIcon()
    {
        if (config.isShowViewSysInfo)
            BattleManager.Instance.ShowEntityBuffSysMech(victim.EntityIndex, m_SysMechIndex, false);
    }
}
