namespace Frameward.Game.Battle.Units;

// The skills of the actor and the last stand that some of them give. What is empty here, heroes or monsters fill.
public partial class BattleActor
{
    protected OrderedMap<int, BattleSkill> m_SkillList { get; } = new();

    /// <summary>Skills cast since the last checksum record, which empties the list.</summary>
    public List<int> FreeSkills { get; } = [];

    public List<PassiveSkill> PassiveSkills { get; } = [];

    public bool IsGuiXi { get; private set; }
    public BattleSkill? CurGuiXiSkill { get; private set; }
    public bool CanFreeGuiXiEnable { get; set; }

    /// <summary>Set while a hit takes HP: only then can the last stand begin.</summary>
    public bool CanCheckGuiXiAttack { get; set; }

    /// <summary>The skills' windows for soft control take their simple values.</summary>
    public bool IsSimpleSoft { get; private set; }

    public BattleSkill? GetSkill(int skillId) => m_SkillList.TryGetValue(skillId, out var skill) ? skill : null;
    public virtual BattleSkill? GetSkillWithHash(int hash) => null;
    public virtual SkillActionData? GetSkillActionBySkillId(int skillId) => null;
    public virtual void SetSoftTimeType(bool isSimple) => IsSimpleSoft = isSimple;

    public virtual void ApplyLevelSkill()
    {
    }

    public virtual void ResetSkills(bool init)
    {
    }

    /// <summary>Adds what the skills will show and play to the lists of things to load.</summary>
    public virtual void CollectResList(Dictionary<PRELOAD_RES_TYPE, List<string>> resDic)
    {
    }

    // Casting
    public virtual void FreeSkillBySlotId(int slot, int angle, Action? callback)
    {
    }

    public virtual void FreeSkillBySkillId(int skillId, int angle, Action? callback)
    {
    }

    public virtual void FreeSingleSkillBySkillId(int skillId)
    {
    }

    public virtual void PlaySkillAction(SkillActionData data) => SkillController.PlaySkillAction(data);

    public virtual void OnFreeSkill(BattleSkill skill)
    {
    }

    public virtual void AllSkillActionFramesEnd(BattleSkill? skill)
    {
    }

    public virtual int GetCanFreeComboSkillSlotId(bool useWeight) => -1;
    public virtual bool IsComboSkillSlotIdCanFree(int slot) => false;

    // The last stand
    public virtual bool CanGuiXi() => false;
    public virtual BattleSkill? GetGuiXiSkill() => null;

    public virtual void SetIsGuiXi(bool isGuiXi, BattleSkill? skill)
    {
        IsGuiXi = isGuiXi;
        CurGuiXiSkill = isGuiXi ? skill : null;
    }

    public virtual void FreeGuiXiSkill()
    {
    }

    public void ClearGuiXi()
    {
        CurGuiXiSkill = null;
        IsGuiXi = CanFreeGuiXiEnable = CanCheckGuiXiAttack = false;
    }

    // Shorter times. Values are thousandths, fixed ones ms; skill 0 stands for every skill.
    public virtual void ReduceCD(int skillId, int value, bool isConfigCd, bool once, int reduceFixed)
    {
    }

    public virtual void ReducePreDetectTime(int skillId, int value, int reduceFixed)
    {
    }

    public virtual void ReduceChargeCD(int skillId, int value)
    {
    }

    public virtual void ReduceMaxChargeFreeCD(int skillId, int value)
    {
    }

    public virtual void ReduceSingCD(int skillId, int value)
    {
    }

    public virtual void ClearAllSkillExtraPreDetectReduce()
    {
    }

    public virtual void ClearAllSkillExtraCD()
    {
    }

    public virtual void ClearAllSkillExtraChargeCD()
    {
    }

    public virtual void ClearAllSkillExtraMaxChargeFreeCD()
    {
    }

    public virtual void ClearAllSkillExtraSingCD()
    {
    }

    public virtual void ClearExtraCD(int skillId)
    {
    }

    public virtual void ClearExtraChargeCD(int skillId)
    {
    }

    public virtual void ClearExtraMaxChargeFreeCD(int skillId)
    {
    }

    public virtual void ClearExtraSingCD(int skillId)
    {
    }

    // Other ids and levels, by the id that all levels of a skill share
    public virtual void ChangeSkillActiveId(int src, int target, out bool isFind) => isFind = false;
    public virtual void ChangeSkillRealId(int src, int target, out bool isFind) => isFind = false;
    public virtual void AddSkillLevel(int initialId, int level, out bool isFind) => isFind = false;
    public virtual void ResetSkillToActiveId(int skillId, out bool isFind) => isFind = false;
    public virtual void ChangeSkillRealLevel(int initialId, int level, out bool isFind) => isFind = false;

    public virtual void ChangeRealSkillLevelByPandoraSkillType(int type, int min, int max, int level)
    {
    }

    public virtual void ChangeSkillPlaySpeed(int skillId, int value, bool isAdd)
    {
    }

    public virtual void AddSkillItemCost(int skillPandoraType, int sLevelMin, int sLevelMax, int costItemId, int costItemNum)
    {
    }

    /// <summary>Lets the skills cool down. Those of a dead hero rest, except the few that go on.</summary>
    public override void UpdateSkill(int delta)
    {
        foreach (var (_, skill) in m_SkillList)
            if (IsAlive() || Type == ENTITY_TYPE.Hero && skill is { m_IsCoolDown: true, RealSkillConfig.notRefreshCD: true })
                skill.UpdateLogic(delta);
    }

    private void ClearAllSkillExtras()
    {
        ClearAllSkillExtraCD();
        ClearAllSkillExtraPreDetectReduce();
        ClearAllSkillExtraChargeCD();
        ClearAllSkillExtraSingCD();
        ClearAllSkillExtraMaxChargeFreeCD();
    }

    private void DisposePassiveSkills()
    {
        foreach (var skill in PassiveSkills)
            skill.Dispose();
        PassiveSkills.Clear();
    }

    private void DisposeSkills()
    {
        foreach (var (_, skill) in m_SkillList)
            skill.Dispose();
        m_SkillList.Clear();
    }
    // UNBUILT
    public List<BattleSkill> m_GuiXiSkillList { get; } = [];
    public List<BattleSkill> GetAllSkills() => [];
    public bool CanFreeSkill(int skillId, bool isCheckCD) => default;
    public bool CanFreeSkill(BattleSkill? skill, out string tip, bool isCheckCD, bool isDoFreeJudge) => (tip = "") != "";
    public bool HasFreeSkillAbility() => default;
    public bool IsOnFreeSkill() => default;
    public bool CheckSkillBreakOnNormalControlled() => default;
    public bool CheckSkillBreakOnBuffControlled(int buffType) => default;
    public bool IsPrepareFreeGuiXi() => default;
    public int GetWeaponShapeTypeBySkill(SkillConfig config) => default;
    public void ApplyPassiveSkills(bool isApply) { }
    public PassiveSkill? GetPassiveSkillById(int skillId, bool isInitial) => default;
}
