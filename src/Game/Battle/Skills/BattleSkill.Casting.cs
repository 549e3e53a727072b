namespace Frameward.Game.Battle.Skills;

public partial class BattleSkill
{
    // UNBUILT
    public BattleSkill(BattleActor actor, int skillId) { }
    public BattleSkill(BattleActor actor, SkillConfig config) { }
    public BattleSkill(BattleActor actor, BattleComboSkill? comboSkill, int skillId, SkillData? skillData) { }
    public int m_HashCode { get; }
    public BattleActor m_Owner { get; } = null!;
    public SkillBaseData m_SkillBaseData { get; } = null!;
    public BattleComboSkill? m_ComboSkill { get; private set; }
    public int SkillId => 0;
    public int ActiveSkillId => 0;
    public int RealSkillId => 0;
    public SkillConfig? SkillConfig => null;
    public SkillConfig? ActiveSkillConfig => null;
    public int UniHash { get; private set; }
    public SKILL_SLOT Slot { get; private set; }
    public BattleSkill? m_QteTargetSkill { get; private set; }
    public BattleSkill? m_QteSourceSkill { get; private set; }
    public bool m_IsTavrenSkill { get; }
    public int m_TavrenCD { get; }
    public int m_TavrenCostEnergyBean { get; }
    public SkillActionData? m_SkillActionData { get; private set; }
    public SkillActionJoystickData? m_JoystickData { get; private set; }
    public bool m_IsCharge { get; private set; }
    public bool m_IsJoystick { get; private set; }
    public bool m_IsBtnUp { get; private set; }
    public bool IsQteSkill { get; private set; }
    public bool IsInQtePhase { get; private set; }
    public bool IsQteShow { get; private set; }
    public bool IsQteEnableFree { get; private set; }
    public bool IsQteExit { get; private set; }
    public bool IsBreakSkillComboGroup { get; private set; }
    public bool IsGuiXiSkill { get; private set; }
    public int GuiXiPriority { get; private set; }
    public bool IsHaloState { get; private set; }
    public bool IsBeCountered { get; private set; }
    public bool CanEnterCoolDown { get; private set; }
    public int m_HasCoolTime { get; private set; }
    public bool IsCoolDowning => false;
    public int HasCoolTime => 0;
    public int pandoraUid { get; private set; }
    public FFactor AftCombDetectTime => FFactor.zero;
    public FFactor GetPreCombDetectTime() => FFactor.zero;
    public FFactor GetPlaySpeed() => FFactor.one;
    public void AddSkillLevel(int level) { }
    public void ChangeActiveSkillId(int skillInitalId) { }
    public void ChangeRealSkillId(int skillInitalId) { }
    public void ChangeSkillLv(int newLevel) { }
    public void ResetSkillToActiveId() { }
    public void ResetSkillToInitial() { }
    public void CheckResetSkill() { }
    public void ChangeSkillRealLevel(int level) { }
    public void ApplySkillRealLevelChange() { }
    public void CheckChangeSkillId() { }
    public void CollectRes(Dictionary<PRELOAD_RES_TYPE, List<string>> resDic, BattleActor? actor) { }
    public bool IsNeedSingSkill() => default;
    public bool IsGuideSpellSkill() => default;
    public bool JoyStateCanDrag() => default;
    public void OnBreakSingSkill() { }
    public void OnBreakChargeSkill() { }
    public void OnBreakJoystickSkill() { }
    public void OnBreakFreeSkill() { }
    public bool NeedCoolDown() => default;
    public int GetCdTime() => default;
    public void StartCoolDown() { }
    public void EndCoolDown() { }
    public void ComboCdFinish() { }
    public void ResetSkill(bool isDead) { }
    public void ReduceCD(int value, bool isConfigCd, bool once, int reduceFixed) { }
    public void ReduceSingCD(int value) { }
    public void ReduceChargeCD(int value) { }
    public void ReduceMaxChargeFreeCD(int value) { }
    public void ReducePreDetectTime(int value, int fix) { }
    public void ClearExtraCD() { }
    public void ClearExtraSingCD() { }
    public void ClearExtraChargeCD() { }
    public void ClearExtraMaxChargeFreeCD() { }
    public void ClearPreDetectReduce() { }
    public int GetStopInputTime(bool isSoft) => default;
    public int GetComboDetectTime() => default;
    public bool IsSingleQte() => default;
    public bool IsQteSource() => default;
    public bool IsQteTarget() => default;
    public bool IsQteMode() => default;
    public void StartQteCheck() { }
    public void StopQteCheck() { }
    public void ShowQteSkill(bool isShow) { }
    public void SetQteEnableFree(bool isEnableFree) { }
    public void QteExit() { }
    public void Free(int phase = -1) { }
    public void FreeComboSkillAction(string? comboActionName) { }
    public void OnComboSkillActionStart(bool firstComboFrame, int comboTime) { }
    public void OnComboSkillActionEnd(bool continueCombo, bool isLastCombo) { }
    public void FreeGrabEmptySkillAction(string? emptyGrabActionName) { }
    public int GetSkillExtraDamage(int uniHash) => default;
    public int GetSkillExtraIncreaseRate(int uniHash) => default;
    public void AddSkillExtraCostItem(int itemId, int itemNum) { }
    public void ChangeExtraPlaySpeed(int value, bool isAdd) { }
    public bool CanUseSkill(bool isCheckCD) => default;
    public bool CheckPreCondition(BattleActor actor, ACTION_STATE state, int posY) => default;
    public bool CanInterruptSkill(int skillId) => default;
    public bool CanFreeInAir() => default;
    public bool IsResponeMoveJoy8Dir() => default;
    public bool HasSoftCheck() => default;
    public bool CanBeSoftBySkill(int baseSkillId) => default;
    public bool IsInComboCD() => default;
    public bool IsChargeSkill() => default;
    public bool IsJoystickSkill() => default;
    public SkillActionJoystickData? GetJoystickData() => default;
    public void SetSkillBtnUp(bool isUp) { }
    public bool IsSkillBtnUp() => default;
    public int GetComboSlotId() => default;
    public void SetBeCountered(bool isCountered) { }
    public void SetHaloState(bool isHalo) { }
    public void SetBreakType(IReadOnlyList<SKILL_BREAK_CONDITION> conditions) { }
    public bool CanBreakSing(SKILL_BREAK_CONDITION condition) => default;
    public bool IsInSkillRange(FVector3 actorPos, int faceDir, in FBox3 targetWorldBox) => default;
}
