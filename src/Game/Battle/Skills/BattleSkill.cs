using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>A skill of one actor: its ids, timelines, cooldown and the state of its current cast.</summary>
/// <remarks>Ids, config rows and the owner stay readable after <see cref="Dispose"/>, because projectiles may outlive their skill.</remarks>
public sealed partial class BattleSkill : IDispose
{
    /// <summary>The HP cost of a cast, in displayed HP. Attr.HP uses a different scale.</summary>
    private int m_HpCost;
    private SKILL_WALK_MODE m_WalkMode;
    /// <summary>The states in which the caster can cast the skill, as SKILL_FREE_PRE_CONDITION values.</summary>
    private int[] m_FreePreConditions = [];
    /// <summary>The base ids (without the level) of the skills that this skill can interrupt.</summary>
    private int[] m_InterruptSkills = [];

    public BattleSkill(BattleActor actor, int skillId) : this(actor, null, skillId, null)
    {
    }

    /// <param name="config">The config row, or a modified copy of it.</param>
    public BattleSkill(BattleActor actor, SkillConfig config) : this(actor, null, config.id, config, null, null)
    {
    }

    /// <summary>Creates a skill that is part of a slot's combo chain.</summary>
    public BattleSkill(BattleActor actor, BattleComboSkill? comboSkill, int skillId, SkillData? skillData)
        : this(actor, comboSkill, skillId, Skills.GetData(skillId), skillData, null)
    {
    }

    private BattleSkill(BattleActor actor, BattleComboSkill? slot, int skillId, SkillConfig? config, SkillData? entry, BattleSkill? qteSource)
    {
        m_HashCode = GenerateUniqueId();
        m_Owner = actor;
        m_ComboSkill = slot;
        m_QteSourceSkill = qteSource;
        m_SkillBaseData = new SkillBaseData(actor, skillId, config);
        m_SkillBaseData.SetSkill(this);
        if (entry != null)
            (m_IsTavrenSkill, m_TavrenCD, m_TavrenCostEnergyBean) = (entry.IsTavrenSkill, entry.TavrenCD, entry.TavrenCostEnergyBean);
        Init();
    }

    public int m_HashCode { get; }
    public BattleActor m_Owner { get; }
    /// <summary>The slot that contains the skill, or null for skills without a slot, such as those of monsters.</summary>
    public BattleComboSkill? m_ComboSkill { get; private set; }
    public SKILL_SLOT Slot { get; private set; }

    // Holds three versions of the skill: the original (SkillId), the learned one (ActiveSkillId), and the one that the next cast will use (RealSkillId).
    public SkillBaseData m_SkillBaseData { get; }
    public int SkillId => m_SkillBaseData.SkillId;
    public int ActiveSkillId => m_SkillBaseData.ActiveSkillId;
    public int RealSkillId => m_SkillBaseData.RealSkillId;
    public SkillConfig? SkillConfig => m_SkillBaseData.SkillConfig;
    public SkillConfig? ActiveSkillConfig => m_SkillBaseData.ActiveSkillConfig;
    public SkillConfig? RealSkillConfig => m_SkillBaseData.RealSkillConfig;

    // Whether this is a tavern-mode skill. Scripts and equipment cannot replace these skills or change their level.
    public bool m_IsTavrenSkill { get; }
    public int m_TavrenCD { get; }
    public int m_TavrenCostEnergyBean { get; }

    public bool m_IsCharge { get; private set; }
    public bool m_IsJoystick { get; private set; }
    /// <summary>Whether casting this skill ends the active skill chains of other slots.</summary>
    public bool IsBreakSkillComboGroup { get; private set; }

    public bool IsGuiXiSkill { get; private set; }
    /// <summary>The minimum HP during a last stand, as a fraction of max HP. The last stand begins when HP would fall below this value.</summary>
    public FFactor GuiXiHpLine { get; private set; } = FFactor.zero;
    /// <summary>If several last-stand skills are available, the one with the lowest value is used.</summary>
    public int GuiXiPriority { get; private set; }

    private static SkillsConfig Skills => DataManager.GetContainer<SkillsConfig>();
    private SkillControl SkillController => m_Owner.SkillController;
    internal int OriginalBaseSkillId => SkillConfig?.initialId ?? 0;
    private int CurrentBaseSkillId => RealSkillConfig?.initialId ?? 0;

    public override int GetHashCode() => m_HashCode;

    /// <summary>
    /// Returns whether the id belongs to this skill. If the skill was replaced during the battle, the ids of the original skill and of its replacement both
    /// match.
    /// </summary>
    /// <param name="isCheckInitial">Whether to match base ids, which are shared by all levels of a skill.</param>
    /// <param name="isCheckId">Whether to match the ids of individual skill levels.</param>
    public bool MatchesId(int id, bool isCheckInitial, bool isCheckId)
    {
        return Matches(SkillConfig) || Matches(RealSkillConfig);

        bool Matches(SkillConfig? row) => isCheckId && row?.id == id || isCheckInitial && row?.initialId == id;
    }

    public void AddSkillLevel(int level) => ReinitializeIfChanged(!m_IsTavrenSkill && m_SkillBaseData.AddSkillLevel(level));
    public void ChangeActiveSkillId(int skillInitalId) => ReinitializeIfChanged(!m_IsTavrenSkill && m_SkillBaseData.ChangeActiveSkillId(skillInitalId));
    /// <summary>
    /// Makes subsequent casts use another skill. If the actor is casting or the skill's own cooldown is running, the change takes effect afterwards.
    /// </summary>
    public void ChangeRealSkillId(int skillInitalId) => ReinitializeIfChanged(!m_IsTavrenSkill && m_SkillBaseData.ChangeRealSkillId(skillInitalId));
    /// <summary>Sets the level of the learned skill and ends any temporary replacement of the skill.</summary>
    public void ChangeSkillLv(int newLevel) => ReinitializeIfChanged(m_SkillBaseData.UpdateSkillLevel(newLevel));
    public void ResetSkillToActiveId() => ReinitializeIfChanged(m_SkillBaseData.ResetSkillToActiveId());
    public void ResetSkillRealLevel() => ReinitializeIfChanged(m_SkillBaseData.ResetSkillRealLevel());
    public void ResetSkillToInitial() => ReinitializeIfChanged(m_SkillBaseData.ResetSkillToInitial());
    public void CheckResetSkill() => ResetSkillToInitial();

    /// <summary>
    /// Queues a level change for this skill and its QTE follow-ups. Changes add up until <see cref="ApplySkillRealLevelChange"/> applies them.
    /// </summary>
    public void ChangeSkillRealLevel(int level)
    {
        for (var skill = this; skill is { m_IsTavrenSkill: false }; skill = skill.m_QteTargetSkill)
            skill.m_SkillBaseData.ChangeSkillRealLevel(level);
    }

    public void ApplySkillRealLevelChange()
    {
        if (m_IsTavrenSkill || !m_SkillBaseData.ApplyExtraRealSkillLevelAdd())
            return;
        m_QteTargetSkill?.ApplySkillRealLevelChange();
        ReinitializeIfChanged(true);
    }

    public void CheckChangeSkillId()
    {
        if (m_SkillBaseData.nextRealSkillId != 0)
            ChangeRealSkillId(m_SkillBaseData.nextRealSkillId);
    }

    public void CheckResetRealSkillLevel()
    {
        if (RealSkillConfig?.level != ActiveSkillConfig?.level)
            ResetSkillRealLevel();
    }

    public void CheckRealSkillLevelAdd() => ApplySkillRealLevelChange();

    public void Dispose()
    {
        m_ComboSkill = null;
        m_ComboPhase = NoPhase;
        ReleaseTimelines();
        m_QteTargetSkill?.Dispose();
        _castDamageModifiers?.Clear();
        m_SkillExtraCostItem?.Clear();
    }

    private static int GenerateUniqueId()
    {
        BattleHelper.GenerateGameHash(ref BattleHashDefine.SkillHash);
        return BattleHashDefine.SkillHash;
    }

    private void ReinitializeIfChanged(bool hasChanged)
    {
        if (!hasChanged)
            return;
        Init();
        m_ComboSkill?.UpdateButtonAfterSkillChange(this);
        m_SkillBaseData.SendChangeEvent();
    }

    private void Init()
    {
        if (RealSkillConfig is not { } config)
        {
            GameLog.LogErrorFormat("No Skill Config Found: {0}", RealSkillId);
            return;
        }
        Slot = (SKILL_SLOT)SkillCommonConfig.GetSkillHotkeyType(config);
        string actionName = SkillsConfig.GetSkillAction(config);
        m_SkillActionData = BattleHelper.GetSkillActionData(actionName);
        if (m_SkillActionData == null)
        {
            GameLog.LogErrorFormat("BattleSkill is not exsit skillAction. skillId:{0} skillAction: {1}", RealSkillId, actionName);
            return;
        }
        ReadConfig(config);
        ReadInputWindows(config);
        LoadSecondaryTimelines(config);
        RecreateQteFollowUpSkill();
        InitLastStandSkill(config);
    }

    private void ReadConfig(SkillConfig config)
    {
        m_FreePreConditions = SkillsConfig.GetSkillPreCondition(config) ?? [];
        m_InterruptSkills = SkillsConfig.GetInterruptSkill(config) ?? [];
        m_WalkMode = (SKILL_WALK_MODE)SkillsConfig.GetWalkMode(config);
        m_ConfigCD = SkillsConfig.GetCdTime(config);
        m_HpCost = config.cost?.hp ?? 0;
        IsBreakSkillComboGroup = config.breakSkillComboGroup;
        m_GuideSpellTime = config.guideTime;
        m_IsCharge = SkillCommonConfig.GetIsCharge(config);
        m_IsJoystick = config.isJoystick;
        IsQteSkill = config.isQteSkill;
        _chargeStages = SkillsConfig.GetChargeStages(config) ?? [];
        if (!m_IsCharge || _chargeStages.Length > 0)
            return;
        GameLog.LogWarning("SkillConfig chargeStages is null!");
        m_IsCharge = false;
    }

    private void InitLastStandSkill(SkillConfig config)
    {
        IsGuiXiSkill = config.featType == (int)SkillFeatureType.GuiXiSkill;
        if (!IsGuiXiSkill)
        {
            m_Owner.RemoveGuiXiSkill(this);
            return;
        }
        if (config.featTypeParms is [var line, ..])
            GuiXiHpLine = new FFactor(line);
        if (config.featTypeParms is [_, var priority, ..])
            GuiXiPriority = priority;
        m_Owner.AddGuiXiSkill(this);
    }
}
