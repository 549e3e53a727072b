using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Buffs;

/// <summary>The rage meter of a hero.</summary>
/// <remarks>
/// It fills over time and when the hero's skills hit. When it is full, the hero temporarily enters the rage state (<see cref="BattleAttribute.IsAngrying"/>).
/// </remarks>
public sealed class AngryControl(BattleHero hero) : ActorControl(hero)
{
    private const int SecondsPerMinute = 60;

    private readonly BattleHero m_Hero = hero;
    private readonly Dictionary<int, int> skillAngryPointDict = [];
    private readonly List<int> skillhashList = [];
    private FFactor curAngry;
    private FFactor angryMaxPointInt = FFactor.zero;
    private bool isHeartSource; // if false, the meter does not fill over time or when skills hit, and a full meter does not start the rage state
    private bool isContinuedRage;
    private SceneObject? effect;

    // Times in ms.
    private FFactor leftTime;
    private FFactor cooldownTimer;
    private int recoverSecTime;
    private int activateTime;
    /// <summary>The total time that the hero has been alive, excluding hitstop. Not reset on revival.</summary>
    private int angryTimer;

    public enum AngryState
    {
        NONE = 0,
        RECOVER = 1,
        /// <summary>The rage meter is full, but rage is on cooldown. Levels with permanent rage also use this state, for the whole battle.</summary>
        STARTCAST = 2,
        CASTING = 3,
    }

    public AngryState state { get; private set; }
    public FFactor CurAngry => curAngry;

    private BattleAttribute Attributes => m_Hero.Attr;

    /// <summary>
    /// Unused. Returns how long the hero was alive before its first rage, in ms, excluding hitstop. Returns 0 if it has not been enraged yet.
    /// </summary>
    public int GetActivateTime() => activateTime;

    /// <summary>Clears the meter and its timers. Called when the hero is created or disposed, but not when it is revived.</summary>
    public override void Reset()
    {
        curAngry = leftTime = cooldownTimer = FFactor.zero;
        recoverSecTime = activateTime = angryTimer = 0;
        state = AngryState.NONE;
        skillhashList.Clear();
        skillAngryPointDict.Clear();
    }

    /// <summary>Reapplies the bonuses that heroes get in this type of level. Call this after the hero's attributes have been reset.</summary>
    public void OnAttributesRebuilt()
    {
        if (state != AngryState.NONE)
            ApplyLevelTypeBonuses(1);
    }

    public void UpdateLogic(int delta)
    {
        if (isContinuedRage)
            return;
        angryTimer += delta;
        switch (state)
        {
            case AngryState.NONE:
                InitData();
                break;
            case AngryState.RECOVER when isHeartSource:
                RecoverAngry(delta);
                break;
            case AngryState.STARTCAST when isHeartSource:
                StartAngry(delta);
                break;
            case AngryState.CASTING:
                OnAngrying(delta);
                break;
        }
    }

    /// <summary>Grants rage points for a skill hit. Each cast, identified by skillHashCode, grants points only once.</summary>
    public void SkillRecoverAngry(int skillId, int skillHashCode)
    {
        if (!isHeartSource || state != AngryState.RECOVER || FindRagePointsPerCast(skillId) is not { } points)
            return;
        if (!skillhashList.Contains(skillHashCode))
        {
            skillhashList.Add(skillHashCode);
            if (curAngry >= angryMaxPointInt)
                state = AngryState.STARTCAST;
            else
                curAngry += points;
        }
        SendRageMeterEvent(ViewEvents.RageChanged);
    }

    /// <summary>Increases or decreases the rage meter by the given value, in thousandths of its maximum.</summary>
    public void ChangeCurAngry(int value, bool isAdd)
    {
        if (isContinuedRage)
            return;
        var change = angryMaxPointInt * FFactor.NewVFactor(value, 1000);
        curAngry = isAdd ? curAngry + change : FFactor.Max(curAngry - change, FFactor.zero);
        if (isAdd && curAngry > angryMaxPointInt)
            state = AngryState.STARTCAST;
        else if (state == AngryState.STARTCAST && curAngry < angryMaxPointInt)
            state = Attributes.IsAngrying ? AngryState.CASTING : AngryState.RECOVER; // rage points can also be added during a rage
    }

    /// <summary>Empties the meter, and ends the current rage and the cooldown. Has no effect in levels with permanent rage.</summary>
    public void EmptyMeter()
    {
        if (isContinuedRage || state == AngryState.NONE)
            return;
        cooldownTimer = FFactor.zero;
        recoverSecTime = 0;
        if (Attributes.IsAngrying)
        {
            EndRage();
            return;
        }
        curAngry = FFactor.zero;
        state = AngryState.RECOVER;
        SendRageMeterEvent(ViewEvents.RageChanged);
    }

    /// <summary>Hides the rage effect when the hero dies, and shows it again after a revival if the rage continues.</summary>
    public void UpdateEffect() => ShowAngryEffect(state == AngryState.CASTING && m_Hero.IsAlive());

    public override void Dispose()
    {
        if (state != AngryState.NONE)
            ApplyLevelTypeBonuses(-1);
        ShowAngryEffect(false);
        Reset();
        angryMaxPointInt = FFactor.zero;
        base.Dispose();
    }

    private FFactor GetRageAttribute(BATTLE_ANGRY_ATTR attribute) => Attributes.GetValue(BATTLE_ATTR_TYPE.Angry, (int)attribute);

    private void InitData()
    {
        ApplyLevelTypeBonuses(1);
        angryMaxPointInt = GetRageAttribute(BATTLE_ANGRY_ATTR.AngryMaxPointInt);
        state = AngryState.RECOVER;
        isHeartSource = m_Hero.GetHeartSourceClientInfo() is { Count: > 0 };
        if (BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.INSTANCE_85)
        {
            isContinuedRage = true;
            curAngry = angryMaxPointInt;
            state = AngryState.STARTCAST;
            SetIsInRage(true);
            SendRageMeterEvent(ViewEvents.RageChanged);
        }
        if (!isHeartSource)
            return;

        // Reserve enough space for all skill casts in a long battle, to avoid allocations when a skill hits.
        skillhashList.EnsureCapacity(2048);
        foreach (var (_, skillIds) in m_Hero.UnitData.skillIds)
        {
            foreach (int skillId in skillIds)
                FindRagePointsPerCast(skillId);
        }
    }

    /// <summary>Adds the attribute bonuses that all heroes receive in the current level type. If sign is -1, removes them.</summary>
    private void ApplyLevelTypeBonuses(int sign)
    {
        const int rate = 1, amount = 2;
        foreach (var boost in DataManager.GetContainer<BattleGlobalsConfig>().Global.commFoundation2s ?? [])
        {
            if (boost.levelType != (int)BattleMain.Instance.GetLevelType())
                continue;
            if (boost.type == amount)
                Attributes.OverlayFix(boost.minType, boost.subType, sign * boost.velue);
            else if (boost.type == rate)
                Attributes.OverlayRate(boost.minType, boost.subType, sign * boost.velue / 100f);
        }
    }

    /// <summary>Returns the rage points that the hero gains when a cast of the skill hits, or null if the skill does not exist.</summary>
    private int? FindRagePointsPerCast(int skillId)
    {
        if (skillAngryPointDict.TryGetValue(skillId, out int points))
            return points;
        if (DataManager.GetContainer<SkillsConfig>().GetData(skillId) is not { } skill)
            return null;
        return skillAngryPointDict[skillId] = DataManager.GetContainer<JobSkillsConfig>().getData(m_Hero.UnitData.JobId, skill.initialId)?.skillAngryPoint ?? 0;
    }

    /// <summary>Adds rage points once per second. The attribute AngryRecoverInt is the number of points per minute.</summary>
    private void RecoverAngry(int delta)
    {
        UpdateCooldown(delta);
        recoverSecTime += delta;
        if (recoverSecTime < 1000)
            return;

        recoverSecTime = 0;
        angryMaxPointInt = GetRageAttribute(BATTLE_ANGRY_ATTR.AngryMaxPointInt);
        curAngry += GetRageAttribute(BATTLE_ANGRY_ATTR.AngryRecoverInt) / new FFactor(SecondsPerMinute * 1000);
        if (curAngry >= angryMaxPointInt)
            state = AngryState.STARTCAST;
        SendRageMeterEvent(ViewEvents.RageChanged);
    }

    private void StartAngry(int delta)
    {
        UpdateCooldown(delta);
        if (cooldownTimer > 0)
            return;

        var statistics = BattleMain.Instance.Statistics;
        ulong roleId = m_Hero.GetRoleId();
        if (activateTime < 1)
        {
            activateTime = angryTimer;
            statistics?.AccumulateAngryActivateSecTime(roleId, activateTime);
        }
        state = AngryState.CASTING;
        leftTime = GetRageAttribute(BATTLE_ANGRY_ATTR.AngryTimeInt);
        cooldownTimer = GetRageAttribute(BATTLE_ANGRY_ATTR.AngryCoolDownInt);
        SetIsInRage(true);
        SendRageStateEvents(ViewEvents.RageStarted, BATTLE_UNIT_EVENT.OnLuaStartAngrying);
        statistics?.AccumulateAngryTimeIntTotal(roleId, leftTime.integer);
        statistics?.AccumulateAngryRecoverIntTotal(roleId, GetRageAttribute(BATTLE_ANGRY_ATTR.AngryRecoverInt).integer);
        ShowAngryEffect(true);
    }

    private void OnAngrying(int delta)
    {
        UpdateCooldown(delta);
        leftTime -= delta;
        if (leftTime < 0)
            EndRage();
    }

    private void EndRage()
    {
        state = AngryState.RECOVER;
        curAngry = FFactor.zero;
        SetIsInRage(false);
        SendRageStateEvents(ViewEvents.RageEnded, BATTLE_UNIT_EVENT.OnLuaEndAngrying);
        ShowAngryEffect(false);
    }

    /// <summary>Starts or ends the rage state of the hero and its summoned monsters.</summary>
    private void SetIsInRage(bool isInRage)
    {
        Attributes.IsAngrying = isInRage;
        Attributes.ApplyRageBonuses();
        var monsters = m_Hero.CurScene.GetAllMonster();
        for (int i = 0; i < monsters.Count; i++)
            if (monsters[i].monsterType == MONSTER_TYPE.Summon && monsters[i].GetRootMaster() == m_Hero)
                monsters[i].Attr.ApplyRageBonuses();
    }

    private void UpdateCooldown(int delta)
    {
        if (cooldownTimer > 0)
            cooldownTimer -= delta;
    }

    private void SendRageStateEvents(string luaEvent, BATTLE_UNIT_EVENT unitEvent)
    {
        SendRageMeterEvent(luaEvent);
        if (angryMaxPointInt != 0)
            m_Hero.EventDispatcher.SendLogicEvent(unitEvent);
    }

    private void SendRageMeterEvent(string luaEvent)
    {
        if (angryMaxPointInt != 0)
            GameLuaBridge.SendLuaLogicEvent(luaEvent, EventArg.CreateDecimalString(m_Hero.GetRoleId()), (curAngry / angryMaxPointInt).single);
    }

    private void ShowAngryEffect(bool isShow)
    {
        UnitVisualEffects.Release(ref effect);
        effect = isShow ? UnitVisualEffects.Spawn(m_Hero, "EF_baonu01", true, true) : null;
        if (effect != null)
            UnitVisualEffects.Attach(effect, m_Hero, "orign");
    }
}
