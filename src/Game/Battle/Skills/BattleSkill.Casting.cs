using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

// Starts, interrupts and ends casts, and checks the conditions for casting.
public partial class BattleSkill
{
    private const int NoPhase = -1;
    /// <summary>
    /// The maximum number of recent casts whose damage modifiers are kept. An earlier cast may still need its modifiers after a new cast has started.
    /// </summary>
    private const int MaxStoredDamageModifiers = 16;

    /// <summary>The default conditions that can interrupt a cast. NormalControlled covers hits that stun the caster; BuffControlled has no effect.</summary>
    private static readonly SKILL_BREAK_CONDITION[] DefaultBreakConditions = [SKILL_BREAK_CONDITION.NormalControlled, SKILL_BREAK_CONDITION.BuffControlled];

    private int m_ComboPhase = NoPhase;
    /// <summary>The main or follow-up timeline that the latest cast has reached. Timelines of the cast time and of charging do not count.</summary>
    private SkillActionData? m_CurSkillActionData;
    private int m_SkillActionComboContinueCount;
    /// <summary>The conditions that can interrupt the current cast, including actions of the caster such as moving. Not used for channelled skills.</summary>
    private IReadOnlyList<SKILL_BREAK_CONDITION> m_CanBeBreakByEnemy = [];
    private FFactor m_ExtraPlaySpeed = FFactor.zero;
    private List<(int ItemId, int Num)>? m_SkillExtraCostItem;
    private List<(int UniHash, int Damage, int IncreaseRate)>? _castDamageModifiers;

    /// <summary>The unique id of the latest cast.</summary>
    public int UniHash { get; private set; }
    /// <summary>The instance id of the battle script started by the current cast, or 0.</summary>
    public int pandoraUid { get; private set; }
    /// <summary>Whether the skill button was released during the current cast, even if it is held again now.</summary>
    public bool m_IsBtnUp { get; private set; }
    /// <summary>Whether enemies can counter the current cast.</summary>
    public bool IsHaloState { get; private set; }
    public bool IsBeCountered { get; private set; }

    /// <summary>Whether channelling or a QTE keeps the cast active after its timeline has ended.</summary>
    internal bool ContinuesAfterTimeline => m_IsGuideSpelling || (IsQteSkill ? !IsQteExit : m_QteTargetSkill is { IsQteExit: false });

    /// <summary>True only while <see cref="DoFree"/> starts the cast. An interruption at this point ends the cast immediately.</summary>
    internal bool IsCastStarting { get; private set; }

    public bool CanUseSkill(bool isCheckCD)
    {
        if (isCheckCD && m_IsCoolDown || IsInQtePhase)
            return false;
        // A skill whose timeline has no frames would never end, unless it is channelled. Channelled skills have their own time limit.
        if (m_SkillActionData == null || m_SkillActionData.framesData.Length == 0 && !IsGuideSpellSkill())
            return false;
        return m_Owner is not BattleHero hero || hero.Attr.HP >= GetInternalHpCost(hero.Attr);
    }

    /// <summary>Returns whether the skill can be cast in the given action state and at the given height.</summary>
    public bool CheckPreCondition(BattleActor actor, ACTION_STATE state, int posY)
    {
        foreach (int condition in m_FreePreConditions)
        {
            bool holds = (SKILL_FREE_PRE_CONDITION)condition switch
            {
                SKILL_FREE_PRE_CONDITION.Idle => state == ACTION_STATE.Idle,
                SKILL_FREE_PRE_CONDITION.Walk => state == ACTION_STATE.Walk,
                SKILL_FREE_PRE_CONDITION.Run => state == ACTION_STATE.Run,
                SKILL_FREE_PRE_CONDITION.BeHurt => state == ACTION_STATE.Hurt,
                SKILL_FREE_PRE_CONDITION.Dead => m_Owner.IsDead(),
                SKILL_FREE_PRE_CONDITION.Jump => state == ACTION_STATE.Jump,
                SKILL_FREE_PRE_CONDITION.Lying_Crouch => state == ACTION_STATE.Lying
                    && actor.ActionStateController.GetCurState() is LyingActionState lying && lying.GetCurLyingStatus() == LyingStatus.Crouch,
                SKILL_FREE_PRE_CONDITION.Air => state == ACTION_STATE.Air && posY >= RealSkillConfig!.hightLimit,
                SKILL_FREE_PRE_CONDITION.Float => state == ACTION_STATE.Float,
                _ => false,
            };
            if (holds)
                return true;
        }
        return false;
    }

    public bool CanInterruptSkill(int skillId) =>
        m_InterruptSkills.Length > 0 && Skills.GetData(skillId) is { initialId: not 0 } other && m_InterruptSkills.Contains(other.initialId);

    /// <summary>Whether the skill can be cast by an actor that was knocked down, shortly before it gets up.</summary>
    internal bool CanBeCastWhileCrouching => m_FreePreConditions.AsSpan().Contains((int)SKILL_FREE_PRE_CONDITION.Lying_Crouch);

    public bool CanFreeInAir() => RealSkillConfig?.hightLimit > 0;
    /// <summary>Returns whether the caster can walk while a DirJoystick element of the skill's timeline is active.</summary>
    public bool CanMoveInSkill() => m_WalkMode == SKILL_WALK_MODE.CanWalk;
    /// <summary>Returns whether a backwards jump of the skill follows the caster's movement direction.</summary>
    public bool IsResponeMoveJoy8Dir() => m_WalkMode == SKILL_WALK_MODE.NoWalkButUseDir;
    /// <summary>Returns whether there are skills that can interrupt this one early (soft cancel).</summary>
    public bool HasSoftCheck() => RealSkillConfig?.softEnterPreIdss is { Length: > 0 };

    /// <summary>Returns whether the given skill can interrupt this one early (soft cancel).</summary>
    public bool CanBeSoftBySkill(int baseSkillId) =>
        SkillController.CanUseSoftCancel && HasSoftCheck() && RealSkillConfig!.softEnterPreIdss.Contains(BattleHelper.GetBaseSkillId(baseSkillId));

    public bool IsInComboCD() => m_ComboSkill is { m_IsCoolDown: true };
    public bool IsChargeSkill() => m_IsCharge;
    public bool IsJoystickSkill() => m_IsJoystick;
    public SkillActionJoystickData? GetJoystickData() => m_JoystickData;
    public int GetComboSlotId() => m_ComboSkill?.SlotId ?? -1;
    public bool IsSkillBtnUp() => m_IsBtnUp;
    public void SetSkillBtnUp(bool isUp) => m_IsBtnUp = isUp;
    public void SetBeCountered(bool isCountered) => IsBeCountered = isCountered;
    public void SetHaloState(bool isHalo) => IsHaloState = isHalo;

    /// <summary>Sets the conditions that can interrupt the current cast. The list is not copied, so it must not be modified afterwards.</summary>
    public void SetBreakType(IReadOnlyList<SKILL_BREAK_CONDITION> conditions) => m_CanBeBreakByEnemy = conditions;

    public bool CanBreak(SKILL_BREAK_CONDITION condition)
    {
        if (IsGuideSpellSkill())
            return RealSkillConfig!.breakGuideConditions.AsSpan().Contains((int)condition);
        for (int i = 0; i < m_CanBeBreakByEnemy.Count; i++)
            if (m_CanBeBreakByEnemy[i] == condition)
                return true;
        return false;
    }

    /// <summary>Returns whether the given condition can interrupt the skill during its cast time.</summary>
    public bool CanBreakSing(SKILL_BREAK_CONDITION condition) => (RealSkillConfig?.breakSingConditions).AsSpan().Contains((int)condition);

    // Modifiers set by scripts

    public FFactor GetPlaySpeed()
    {
        var speed = RealSkillConfig is { skillSpeed: > 0 } config ? new FFactor(config.skillSpeed) : FFactor.one;
        return m_ExtraPlaySpeed.IsZero ? speed : speed + m_ExtraPlaySpeed;
    }

    /// <param name="value">The speed change in thousandths of the normal playback speed.</param>
    public void ChangeExtraPlaySpeed(int value, bool isAdd)
    {
        if (value != 0)
            m_ExtraPlaySpeed += new FFactor(isAdd ? value : -(long)value);
    }

    /// <summary>Returns the additional damage of the given cast in percent.</summary>
    public int GetSkillExtraDamage(int uniHash) => GetDamageModifiers(uniHash).Damage;
    public int GetSkillExtraIncreaseRate(int uniHash) => GetDamageModifiers(uniHash).IncreaseRate;

    public List<(int ItemId, int Num)>? GetSkillExtraCostItem() => m_SkillExtraCostItem;

    /// <summary>Adds an item that each cast consumes. Does nothing if the item is already part of the cost.</summary>
    public void AddSkillExtraCostItem(int itemId, int itemNum)
    {
        m_SkillExtraCostItem ??= [];
        foreach (var cost in m_SkillExtraCostItem)
            if (cost.ItemId == itemId)
                return;
        m_SkillExtraCostItem.Add((itemId, itemNum));
    }

    // Casting

    /// <param name="phase">The index of the skill in its slot's skill chain.</param>
    public void Free(int phase = NoPhase)
    {
        m_ComboPhase = phase;
        UpdateHasOwnCooldown();
        m_CanBeBreakByEnemy = DefaultBreakConditions;
        DoFree();
    }

    /// <summary>Starts the cast. Only called by Free, which first sets the interruption conditions and the position in the skill chain.</summary>
    public void DoFree()
    {
        UniHash = GenerateUniqueId();
        StoreDamageModifiers();
        if (m_Owner is BattleHero)
            RecordCast();
        m_SkillActionComboContinueCount = 0;
        m_IsBtnUp = false;
        IsCastStarting = true;
        bool hasStarted = TryStartFirstCastPhase();
        IsCastStarting = false;
        if (!hasStarted)
            return;
        m_Owner.OnFreeSkill(this);
        if (IsQteSource() && m_Owner.IsAlive() && m_ComboSkill is null or { FreePhase: >= 0 })
            IsInQtePhase = true;
        if (m_IsTavrenSkill)
            BattleManager.Instance.CurrentTavernBattle?.CostEnergyBean(m_Owner.EntityIndex, m_TavrenCostEnergyBean);
    }

    /// <summary>Starts the main part of the cast: deducts the HP cost and plays the timeline.</summary>
    public void DoSkill()
    {
        var timeline = m_CurSkillActionData = ConsumeChargeStageTimeline() ?? m_SkillActionData;
        ShowComboPhaseOrStartSlotCooldown(timeline);
        int playbackId = SkillController.PlaybackId;
        PayHpCost();
        // Deducting the HP cost can kill the caster or knock it down, which interrupts the cast.
        if (WasCastInterrupted(playbackId))
            return;
        if (Slot == SKILL_SLOT.Normal)
            SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaNormalAttack, RealSkillId);
        if (WasCastInterrupted(playbackId))
            return;
        if (IsGuideSpellSkill())
            StartChannelling(timeline);
        else
            SkillController.PlaySkillAction(timeline);
        // Select the weapon after the previous timeline has ended, because the end of a weapon change restores the equipped weapon.
        if (SkillController.m_CurFreeSkill == this && !m_Owner.IsContainsWeaponTimeChange())
            m_Owner.ChangeWeaponShapeType(m_Owner.GetWeaponShapeTypeBySkill(RealSkillConfig));
        if (NeedCoolDown())
            StartCoolDown();
    }

    /// <summary>Raises the finish events of a cast. Called when the caster can act again, or when the cast was interrupted.</summary>
    public void OnFinishFreeSkill()
    {
        int owner = m_Owner.EntityIndex;
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.FinishFreeSkill, owner, m_HashCode, UniHash, RealSkillId);
        ReadOnlySpan<EventArg> cast = [owner, m_HashCode, RealSkillId, OriginalBaseSkillId, UniHash];
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, cast);
        if (m_Owner.HasMaster() && m_Owner.GetMaster() is BattleUnit master)
            master.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaFinishFreeSkillToMaster, cast);
        if (IsGuiXiSkill)
            SendOwnerEvent(BATTLE_UNIT_EVENT.OnGuiXiSkillFreeFinish, owner, m_HashCode, RealSkillId);
        pandoraUid = 0;
        CheckChangeSkillId();
    }

    public void OnAllSkillActionFramesEnd()
    {
        ReleaseFullScreenEffectLock();
        IsHaloState = IsBeCountered = false;
    }

    /// <summary>Discards everything that the cast has left behind, such as the charge stage of an interrupted charge.</summary>
    internal void OnCastEnded()
    {
        ReleaseFullScreenEffectLock();
        m_ChargeStage = NoChargeStage;
    }

    /// <summary>
    /// Raises the interruption events and starts the skill's own cooldown. Also called when the slot's skill chain is interrupted after the cast has ended.
    /// </summary>
    public void OnBreakFreeSkill()
    {
        EndGuideSpell(); // must come first, because a listener of the interruption events may change the caster's action state
        if (RealSkillConfig is { stopAudio: true })
            StopOwnerSounds();
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaSkillBreak, RealSkillId, OriginalBaseSkillId, UniHash, m_HashCode);
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnSkillBreakHash, m_HashCode, m_Owner.EntityIndex);
        pandoraUid = 0;
        if (NeedCoolDown())
            StartCoolDown();
    }

    // Follow-up timelines

    public void FreeComboSkillAction(string? comboActionName)
    {
        if (FindFollowUpTimeline(m_ComboSkillActions, comboActionName, "combo", "ComboSkillActions") is not { } timeline)
            return;
        m_SkillActionComboContinueCount++;
        if (m_IsSinging)
            StartSingSkill(timeline);
        else if (m_IsCharging)
            StartChargeSkill(timeline);
        else if (TrySwitchTimeline(timeline))
            ShowComboPhaseOrStartSlotCooldown(timeline);
    }

    /// <summary>Switches to the given timeline. Called when a grab skill has not hit any unit.</summary>
    public void FreeGrabEmptySkillAction(string? emptyGrabActionName)
    {
        if (FindFollowUpTimeline(m_GrabEmptySkillActions, emptyGrabActionName, "empty grab", "GrabEmptySkillActions") is { } timeline)
            TrySwitchTimeline(timeline);
    }

    /// <summary>Shows the combo progress on the skill button when the first combo window of the timeline opens.</summary>
    public void OnComboSkillActionStart(bool firstComboFrame, int comboTime)
    {
        if (firstComboFrame)
            m_ComboSkill?.UpdateSingleSkillComboPhase(m_SkillActionComboContinueCount, comboTime);
    }

    /// <summary>Called when a combo window closes. Starts the slot's cooldown if the combo can no longer be continued.</summary>
    public void OnComboSkillActionEnd(bool continueCombo, bool isLastCombo)
    {
        if (!continueCombo && isLastCombo)
            m_ComboSkill?.TryEnterCoolDown(m_ComboPhase, 0);
    }

    /// <summary>
    /// Returns whether the caster has died or the given playback was interrupted. Check this after raising events, because an event listener can cause either.
    /// </summary>
    private bool WasCastInterrupted(int playbackId) => !m_Owner.IsAlive() || SkillController.PlaybackId != playbackId;

    private void SendOwnerEvent(BATTLE_UNIT_EVENT type, params ReadOnlySpan<EventArg> args) => m_Owner.EventDispatcher.SendLogicEvent(type, args);

    /// <summary>Stores the damage modifiers of the current cast. Consumes one use of each limited modifier that applies.</summary>
    private void StoreDamageModifiers()
    {
        int damage = m_Owner.SkillExtraData.GetSkillExtraValue(SKILL_EXTRA_TYPE.FinalDamage, OriginalBaseSkillId);
        int increaseRate = m_Owner.SkillExtraData.GetSkillExtraValue(SKILL_EXTRA_TYPE.SkillIncreaseRate, OriginalBaseSkillId);
        if (damage == 0 && increaseRate == 0)
            return;
        _castDamageModifiers ??= new(MaxStoredDamageModifiers);
        if (_castDamageModifiers.Count == MaxStoredDamageModifiers)
            _castDamageModifiers.RemoveAt(0);
        _castDamageModifiers.Add((UniHash, damage, increaseRate));
    }

    private (int UniHash, int Damage, int IncreaseRate) GetDamageModifiers(int uniHash)
    {
        for (int i = (_castDamageModifiers?.Count ?? 0) - 1; i >= 0; i--)
            if (_castDamageModifiers![i].UniHash == uniHash)
                return _castDamageModifiers[i];
        return default;
    }

    private void RecordCast()
    {
        m_Owner.RecordCastForChecksum(RealSkillId);
        if (m_Owner.Type == ENTITY_TYPE.Hero && !IsQteTarget())
            BattleMain.Instance.Statistics?.AccTrainHeroFreeSkill(CurrentBaseSkillId, UniHash);
    }

    /// <summary>Starts the first phase of the cast. Returns false if an event listener has already interrupted the cast.</summary>
    private bool TryStartFirstCastPhase()
    {
        int playbackId = SkillController.PlaybackId;
        OnStart();
        if (WasCastInterrupted(playbackId))
            return false;
        CanEnterCoolDown = true;
        if (IsNeedSingSkill())
            StartSingSkill(null);
        else
            StartChargeOrMainTimeline();
        return true;
    }

    private void OnStart()
    {
        pandoraUid = 0;
        if (RealSkillConfig is not { } config)
            return;
        if (config.pandoraId != 0)
            pandoraUid = m_Owner.PandoraController.OpenPandora(m_Owner, config.pandoraId, RealSkillId, m_HashCode, config.level, UniHash);
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnLuaFreeSkill, RealSkillId, m_HashCode, SkillCommonConfig.GetSkillPandora(config), UniHash, OriginalBaseSkillId);
        LogicEventDispatcher.Instance.SendLogicEvent(
            LOGICEVENT_TYPE.StartFreeSkill, m_Owner.EntityIndex, OriginalBaseSkillId, CurrentBaseSkillId, RealSkillId, m_HashCode, UniHash);
    }

    /// <summary>
    /// Shows the combo progress on the skill button if the timeline has a combo window. Otherwise, starts the slot's cooldown if this skill is the last in the
    /// slot's chain.
    /// </summary>
    private void ShowComboPhaseOrStartSlotCooldown(SkillActionData? timeline)
    {
        if (timeline is { baseData.HasComboWindow: true })
            m_ComboSkill?.UpdateSingleSkillComboPhase(m_SkillActionComboContinueCount, 0);
        else
            m_ComboSkill?.TryEnterCoolDown(m_ComboPhase, 0);
    }

    /// <summary>Returns the HP cost of a cast in the scale of Attr.HP.</summary>
    private int GetInternalHpCost(BattleAttribute attributes) =>
        m_HpCost <= 0 ? 0 : (FFactor.Max(attributes.GetHpRateIntF(), FFactor.one).Inverse * m_HpCost).integer;

    /// <summary>Deducts the HP cost from the caster.</summary>
    private void PayHpCost()
    {
        if (m_HpCost <= 0 || m_Owner.UnitData.Attr is not { } attributes)
            return;
        var change = new HPChangeInfo(HP_CHANGE_TYPE.Battle, CurrentBaseSkillId, DAMAGE_TYPE.None);
        if (attributes.ChangeHp(-GetInternalHpCost(attributes), m_Owner.EntityIndex, change, false, true, false))
            BattleView.Ornament.Damage(null, m_Owner, m_HpCost);
    }

    /// <summary>
    /// Ends the current timeline and plays the given one. Returns false if an event listener interrupted the cast while the current timeline was ending.
    /// </summary>
    private bool TrySwitchTimeline(SkillActionData timeline)
    {
        if (SkillController.IsInSkillAction() && !SkillController.ComboPlaySkillJson())
            return false;
        m_CurSkillActionData = timeline;
        SkillController.PlaySkillAction(timeline);
        return true;
    }

    private SkillActionData? FindFollowUpTimeline(OrderedMap<string, SkillActionData> timelines, string? name, string kind, string listName)
    {
        if (string.IsNullOrEmpty(name))
            GameLog.LogError($"Skill: {RealSkillId}. actionName: {MainTimelineName}. {kind} action name is empty!");
        // If the skill was replaced during the cast, the timeline is no longer in the list and must be loaded directly.
        else if (!timelines.TryGetValue(name, out var timeline) && (timeline = BattleHelper.GetSkillActionData(name)) == null)
            GameLog.LogError($"{name} is not exist in {listName}");
        else if (timeline.framesData.Length == 0)
            GameLog.LogError($"Skill {RealSkillId}: the skill action {name} has no frames");
        else
            return timeline;
        return null;
    }
}
