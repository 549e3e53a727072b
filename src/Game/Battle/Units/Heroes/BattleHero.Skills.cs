using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units.Heroes;

// Skill slots of a hero.
public partial class BattleHero
{
    private readonly OrderedMap<int, BattleComboSkill> m_ComboSkills = new();

    /// <summary>Slots whose buttons were updated last.</summary>
    private readonly List<int> m_SlotIds = [];

    /// <summary>Ids of the skills that AutoFreeDetectSkill considers as follow-up skills. May include skills that the hero cannot cast yet.</summary>
    private readonly List<int> m_SlotSkillIds = [];

    /// <summary>Whether the button of each slot is enabled. The indices match <see cref="m_SlotIds"/>.</summary>
    private readonly List<bool> m_SlotStatusList = [];

    /// <summary>Slots that the AI agent can choose from, in ascending order.</summary>
    private readonly List<int> _castableSlotBuffer = [];

    /// <summary>Selection weight of each slot. The indices match <see cref="_castableSlotBuffer"/>.</summary>
    private readonly List<int> _castableSlotWeightBuffer = [];

    /// <summary>The skills on the player's skill page, including those that are not in a slot.</summary>
    public SkillBag? m_SkillBag { get; private set; }

    public OrderedMap<int, BattleComboSkill> GetAllCombos() => m_ComboSkills;
    public BattleComboSkill? GetComboSkill(int slotId) => m_ComboSkills.TryGetValue(slotId, out var slot) ? slot : null;

    public BattleSkill? GetSkillWithId(int id, bool isCheckInitial, bool isCheckId) =>
        FindSlotWithSkill(id, isCheckInitial, isCheckId)?.GetSkill(id, isCheckInitial, isCheckId);

    public int GetSkillSlotWithId(int id, bool isCheckInitial, bool isCheckId) => FindSlotWithSkill(id, isCheckInitial, isCheckId)?.SlotId ?? -1;

    /// <summary>Finds a skill by its instance id. Also finds QTE follow-up skills.</summary>
    public override BattleSkill? GetSkillWithHash(int hash)
    {
        foreach (var (_, slot) in m_ComboSkills)
            if (slot.GetSkillByHash(hash) is { } skill)
                return skill;
        return null;
    }

    public int GetBagRealLevelWithSourceId(int sourceBaseId) => m_SkillBag?.Find(sourceBaseId)?.RealSkillConfig?.level ?? -1;

    /// <summary>Creates the skill slots from the player's data if init is true. Otherwise, only refreshes the buttons.</summary>
    public override void ResetSkills(bool init)
    {
        if (StateController.HasState(UNIT_S_STATE.ShapeShift))
            return;
        if (init)
            CreateComboSkillSlots();
        else if (IsMainActor() && (!BattleManager.Instance.Is3v3Level() || GetUid() == ClientPlayer.PlayerId))
            GameLuaBridge.BattleViewResetSkills();
    }

    /// <summary>Limits the skill levels or sets them to fixed values, as configured for the current type of battle.</summary>
    public override void ApplyLevelSkill(SpawnReason spawnReason = SpawnReason.Birth)
    {
        foreach (var (_, slot) in m_ComboSkills)
            slot.ApplyLevelSkill(spawnReason);
        m_SkillBag?.ApplyLevelSkill();
    }

    public override void CollectResList(Dictionary<PRELOAD_RES_TYPE, List<string>> resDic)
    {
        foreach (var (_, slot) in m_ComboSkills)
            slot.CollectRes(resDic, this);
        foreach (var equip in Equips)
            BattleHelper.CollectResByEffectId(equip.EquipConfig.preloadEffectResIds, resDic);
    }

    public override void UpdateSkill(int delta)
    {
        foreach (var (_, slot) in m_ComboSkills)
            if (IsAlive() || slot.m_IsCoolDown && slot.IsDeadNotRefreshCD())
                slot.UpdateLogic(delta);
        base.UpdateSkill(delta);
    }

    /// <summary>
    /// Returns the first skill that can currently trigger a last stand, or null. During a last stand, hits cannot reduce the hero's HP below a minimum.
    /// </summary>
    public override BattleSkill? GetGuiXiSkill()
    {
        foreach (var skill in m_GuiXiSkillList)
            if (!skill.IsInComboCD() && !skill.IsInUse && skill.RealSkillId != skill.RealSkillConfig?.initialId)
                return skill;
        return null;
    }

    public override bool CanGuiXi() => !IsGuiXi && GetGuiXiSkill() != null;

    /// <summary>
    /// Checks which skills in other slots can interrupt the current skill, and updates the skill buttons. Must run on all clients, because these checks can
    /// start scripts that affect the simulation.
    /// </summary>
    public void CheckOtherSlotFreeEnableStatus(int nowSlot, bool isSoftCheck)
    {
        ClearSlotLists();
        foreach (var (slotId, slot) in m_ComboSkills)
        {
            if (slotId == nowSlot)
                continue;
            bool canCast = SkillController.CanDoComboSkill(slot, out _, out _, out int skillId, out _, true);
            if (canCast && isSoftCheck && SkillController.CanCheckSoft() && SkillController.m_CurFreeSkill?.CanBeSoftBySkill(skillId) == false)
                continue;
            m_SlotSkillIds.Add(skillId);
            // Only the button depends on this list, because scripts can change it on a single client.
            if (SkillController.m_SlotDisableIconList.Contains(slotId))
                continue;
            m_SlotIds.Add(slotId);
            m_SlotStatusList.Add(canCast);
        }
        UpdateSkillSlots();
    }

    /// <summary>Updates the list of castable skills and enables all buttons that scripts have not disabled.</summary>
    public void SetOtherSlotFreeEnableStatus()
    {
        m_SlotSkillIds.Clear();
        foreach (var (_, slot) in m_ComboSkills)
            if (SkillController.CanDoComboSkill(slot, out _, out _, out int skillId, out _, false))
                m_SlotSkillIds.Add(skillId);
        EnableSlotButtons();
    }

    /// <summary>
    /// Enables all skill buttons that scripts have not disabled. Does not check whether the skills can be cast, because the checks can start scripts.
    /// </summary>
    internal void EnableSlotButtons()
    {
        m_SlotIds.Clear();
        m_SlotStatusList.Clear();
        foreach (var (slotId, _) in m_ComboSkills)
        {
            if (SkillController.m_SlotDisableIconList.Contains(slotId))
                continue;
            m_SlotIds.Add(slotId);
            m_SlotStatusList.Add(true);
        }
        UpdateSkillSlots();
    }

    /// <summary>Casts the follow-up skill that scripts have assigned to the current skill, if it can be cast now.</summary>
    public void AutoFreeDetectSkill() => CastAssignedFollowUp(SkillController.m_CurFreeSkill);

    /// <summary>Casts the follow-up skill that scripts have assigned to the given skill, if it can be cast now.</summary>
    internal void CastAssignedFollowUp(BattleSkill? skill)
    {
        if (!m_IsAutoContinueFreeSkill || skill?.RealSkillConfig is not { } config || !m_AutoFreeDic.TryGetValue(config.initialId, out int nextSkillId))
            return;
        foreach (int skillId in m_SlotSkillIds)
        {
            if (BattleHelper.GetBaseSkillId(skillId) != nextSkillId)
                continue;
            FreeSkillBySlotId(GetSkillSlotWithId(nextSkillId, true, false), 0, null);
            return;
        }
    }

    /// <summary>
    /// Returns a random slot whose skill the AI can cast as soon as the hero can act, or the slot of the basic attack if no skill is ready.
    /// </summary>
    public override int GetCanFreeComboSkillSlotId(bool useWeight)
    {
        _castableSlotBuffer.Clear();
        _castableSlotWeightBuffer.Clear();
        foreach (var (slotId, slot) in m_ComboSkills)
        {
            if ((SKILL_SLOT)slotId is SKILL_SLOT.Normal or SKILL_SLOT.Dodge || !slot.CanUseSkill(0))
                continue;
            if (slot.GetNextPhaseSkill() is not { RealSkillConfig: { } next } skill || SkillCommonConfig.GetAiWeight(next) is not (> 0 and var weight))
                continue;
            if (!CanAffordSkill(skill, next) || HasReachedSummonLimit(next))
                continue;
            int place = ~_castableSlotBuffer.BinarySearch(slotId);
            _castableSlotBuffer.Insert(place, slotId);
            _castableSlotWeightBuffer.Insert(place, weight);
        }
        if (_castableSlotBuffer.Count == 0)
            return (int)SKILL_SLOT.Normal;
        int chosenIndex = useWeight ? BattleRandom.RandomWeight(_castableSlotWeightBuffer) : BattleRandom.RandomRange(0, _castableSlotBuffer.Count);
        return chosenIndex < 0 ? (int)SKILL_SLOT.Normal : _castableSlotBuffer[chosenIndex];
    }

    /// <summary>Returns whether the slot's cooldown and combo timing allow a cast. Does not check whether the hero can act.</summary>
    public override bool IsComboSkillSlotIdCanFree(int slot) => GetComboSkill(slot)?.CanUseSkill(0) ?? false;

    /// <summary>
    /// Ends the combos of all slots except the given two. If isBreakQte is true, also interrupts the skills of slots with a QTE. The QTE itself continues until
    /// its script ends it.
    /// </summary>
    public void BreakOtherComboSkill(int lastSlotId, int currrentSlotId, bool isBreakQte)
    {
        foreach (var (slotId, slot) in m_ComboSkills)
            if (slotId != lastSlotId && slotId != currrentSlotId && slot.FreePhase != -1 && (isBreakQte || !slot.IsQteMode()))
                slot.OnBreakFreeSkill();
    }

    public void BreakOtherComboSkill(int freeSlotId) => BreakOtherComboSkill(freeSlotId, freeSlotId, false);

    /// <summary>Ends the quick-time events of all slots except the given one.</summary>
    public void BreakOtherQteComboSkill(int freeSlotId)
    {
        foreach (var (slotId, slot) in m_ComboSkills)
        {
            if (slotId == freeSlotId || !slot.IsCurPhaseQte())
                continue;
            var skill = slot.m_CurFreeSkill;
            (skill is { IsQteSkill: true } ? skill : skill?.m_QteTargetSkill)?.QteExit();
            slot.OnBreakFreeSkill();
        }
    }

    public void ForceClearAllSkillCD()
    {
        foreach (var (_, slot) in m_ComboSkills)
        {
            slot.ForceClearCD(true);
            slot.DealQTEIndependentCoolDown();
        }
    }

    /// <summary>Starts the cooldown of the slot whose first skill has the given id, or of all slots if the id is 0.</summary>
    public void ForceEnterSkillCD(int skillId)
    {
        foreach (var (_, slot) in m_ComboSkills)
            if (slot.ForceEnterCD(skillId))
                return;
    }

    /// <summary>Starts the initial cooldowns of skills that are unavailable at the beginning of a PvP battle.</summary>
    public void PvpEnterSkillCd()
    {
        foreach (var (_, slot) in m_ComboSkills)
            if (slot.GetAllSkills() is [{ m_IsTavrenSkill: false, RealSkillConfig.unavailableTimePvp: not 0 and var time }, ..])
                slot.StartCoolDown(time);
    }

    /// <summary>Returns whether the hero can pay the HP, items and energy charges for a skill.</summary>
    private bool CanAffordSkill(BattleSkill skill, SkillConfig config) =>
        skill.CanUseSkill(false) && (config.costItem is not { } cost || HasSkillItems(cost.itemId, cost.num))
            && BattleManager.Instance.CurrentTavernBattle?.CanAffordSkill(this, skill) != false;

    private void CreateSkillBag()
    {
        m_SkillBag = new SkillBag(this);
        m_SkillBag.Create(m_PlayerData?.SkillPageDic);
    }

    /// <summary>Creates the skill slots from the player's data and adds the bonus effects of their skills.</summary>
    private void CreateComboSkillSlots()
    {
        m_ComboSkills.Clear();
        m_SkillList.Clear();
        foreach (var record in m_PlayerData?.ComboSkills ?? [])
        {
            if (record.Skills == null)
                continue;
            if (m_ComboSkills.ContainsKey(record.SoltId))
            {
                GameLog.LogErrorFormat("ComboSkillData slot id repeated! slotId:{0}", record.SoltId);
                continue;
            }
            m_ComboSkills.Add(record.SoltId, new BattleComboSkill(this, record));
            foreach (var entry in record.Skills)
                RandEffectControl.AddSkillBonusEffects(DataManager.GetContainer<SkillsConfig>().GetData(entry.ConfigId), RandSource.Skill);
        }
    }

    private void ApplySkillLevelChanges()
    {
        foreach (var (_, slot) in m_ComboSkills)
            slot.ApplySkillRealLevelChange();
    }

    /// <summary>Starts the scripts that control when the QTE skills can be cast.</summary>
    private void StartQteChecks()
    {
        foreach (var (_, slot) in m_ComboSkills)
        {
            // If the hero was revived before it died, a QTE can still be in progress, but the script that would have ended it has been stopped.
            if (slot.FreePhase != -1)
                slot.CurrentQteSkill?.QteExit();
            slot.RunPhaseQte(0);
        }
    }

    private void ResetSlotsOnDeath()
    {
        foreach (var (slotId, slot) in m_ComboSkills)
        {
            slot.OnPressUp(0); // a dead hero does not receive the command for the release
            if (slot.IsDeadNotRefreshCD())
            {
                if (slot.FreePhase != -1)
                    slot.StartCoolDown(0); // the death has ended the combo
                continue;
            }
            slot.Reset();
            if (slot.IsSingleQte())
                SetSlotVisibleWithSlotId(slotId, false, -1);
        }
    }

    /// <summary>Reverts all skill changes made since the last spawn or revival.</summary>
    private void RevertSkillChanges()
    {
        foreach (var (_, slot) in m_ComboSkills)
            slot.RevertSkillChanges();
        m_SkillBag?.RevertSkillChanges();
    }

    private void DisposeSlotsAndSkillBag()
    {
        foreach (var (_, slot) in m_ComboSkills)
            slot.Dispose();
        m_ComboSkills.Clear();
        m_SkillBag?.Dispose();
        m_SkillBag = null;
        ClearSlotLists();
    }

    private BattleComboSkill? FindSlotWithSkill(int id, bool isCheckInitial, bool isCheckId)
    {
        foreach (var (_, slot) in m_ComboSkills)
            if (slot.GetSkill(id, isCheckInitial, isCheckId) != null)
                return slot;
        return null;
    }

    private void ClearSlotLists()
    {
        m_SlotIds.Clear();
        m_SlotSkillIds.Clear();
        m_SlotStatusList.Clear();
    }
}
