namespace Frameward.Game.Battle.Skills;

public partial class SkillControl
{
    // UNBUILT
    public SkillActionData? m_CurSkillActionData { get; private set; }
    public SkillActionFrameData? m_CurSkillActionFrameData { get; private set; }
    public int m_CurLogicFrame { get; private set; } = -1;
    public SKILL_STEP Step { get; private set; }
    public BattleComboSkill? CurFreeComboSkill { get; private set; }
    public int CurFreeAngle { get; private set; }
    public bool IsHighlight { get; private set; }
    public int PlayLayer { get; private set; } = 1;
    public int SoftNextSkillCount { get; private set; }
    public bool ignoreSoftCount { get; private set; }
    public List<int> m_SlotDisableIconList { get; } = [];
    public List<BattleUnit> m_HurtTargetList { get; } = [];
    public int m_LastHurtCount { get; private set; }
    public void SetSkillStep(SKILL_STEP step) { }
    public FFactor CalcCurSkillPlaySpeed(bool isSpeedByAttr, FFactor configSpeed) => FFactor.one;
    public void SetSkillActionPlayLayer(int layer) { }
    public void Break(bool stopNow) { }
    public void ForceFinish() { }
    public void BreakActions() { }
    public void ComboPlaySkillJson() { }
    public void DisableAbility(UNIT_ABILITY_TYPE ability) { }
    public void RecoverAbility(UNIT_ABILITY_TYPE ability) { }
    public bool GetDisableAbility(UNIT_ABILITY_TYPE ability) => default;
    public bool IsPlaySkillAction() => default;
    public bool IsInFreeSkillLogicFrame() => default;
    public bool IsInSkillState() => default;
    public bool IsFreeGuideSpellSkill() => default;
    public string GetSkillActionName() => "";
    public void GetFrameHurtBox(out FBox3 box) => box = default;
    public void OnHurt() { }
    public void DoComboSkill(BattleComboSkill comboSkill, int angle, Action? callback) { }
    public bool CanDoComboSkill(BattleComboSkill comboSkill, out int phase, out BattleSkill? nextSkill,
        out int skillId, out bool isQte, bool autoDoCombo) => throw new NotImplementedException();
    public void DoSkill(BattleSkill skill, Action? callback) { }
    public bool CanBreakAndEnterCombo(int baseSkillId) => default;
    public bool CanBreakAndEnterSoftPreDetect() => default;
    public bool CanCheckSoft() => default;
    public bool CanBeBreakHurt() => default;
    public void SetSoftCount(int count, int unlimitedOrNot) { }
    public void ClearSoftNextSkillCount() { }
    public void UpSkillJoystick(int slotId) { }
    public void DragSkillJoystick(int slotId, int angle) { }
    public void SetResponseDirJoystick(bool isResponse, int moveLayer, int stopMoveLayer) { }
    public void SetResponDirJoyMask(int bits) { }
    public void ClearResponDirJoyMask() { }
    public bool CheckComboSkillAction(int slotId, bool autoDoCombo) => default;
    public void CheckComboSkillActionHitTarget(BattleSkill skill, BattleUnit unit) { }
    public void ClearPreInputComboSkill() { }
    public void SetOtherSlotFreeEnableStatus() { }
    public void UpdateSkillSlotsUI() { }
    public void AddToGrabTag(string tag, int entityId) { }
    public List<int>? GetGrabTagList(string? tag) => default;
}
