using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units;

// Tracks the unit's team, its hurtboxes and the units that are attacking it.
public partial class BattleUnit
{
    /// <summary>The default hurtbox for non-hero units that have none configured. It is 1 m wide, 1 m high and 2 m deep.</summary>
    protected static readonly FBox3 FallbackHurtBox = new(new FVector3(0, 5000, 0), new FVector3(10000, 10000, 20000));

    /// <summary>The unit's default hurtbox in local space. Skills can override it, and a hero can have a different one while lying on the ground.</summary>
    protected FBox3 m_StaticHurtBox;
    protected FBox3 m_WorldHurtBox;
    protected FBox3 m_CounterBox;
    protected FBox3 m_WorldCountermeasuresBox;
    private DAMAGE_ELEMENT_TYPE[]? m_DamageElementList;

    public UNIT_CAMP Camp { get; set; }
    /// <summary>The scene layer that the unit is on. In rooms with several layers, units on Layer1 and Layer2 cannot attack each other.</summary>
    public BattleUnitSceneTag BattleUnitSceneTagData { get; }

    /// <summary>Threat value (hatred) of each attacker. Only monsters use it.</summary>
    public OrderedMap<BattleActor, int> HatredsDictionary { get; } = new();

    /// <summary>The AI-controlled monsters that are attacking the unit, keyed by entity id. Summoned monsters have no uid.</summary>
    public OrderedMap<int, BattleActor> attackers { get; } = new();

    /// <summary>Entity ids of the targets that scripts have assigned to the unit's projectiles and homing skills.</summary>
    public List<int> TrajectLockTargetList { get; } = [];

    /// <summary>Elemental damage types of the unit's weapon, or null.</summary>
    public DAMAGE_ELEMENT_TYPE[]? DamageElementList => m_DamageElementList;

    /// <summary>The local-space box in which the unit detects attacks that it can counter. Invalid if the unit cannot counter attacks.</summary>
    public FBox3 CounterBox => m_CounterBox;

    public void SetCamp(UNIT_CAMP camp) => Camp = camp;
    public bool IsNeutral() => Camp == UNIT_CAMP.Neutral;
    public bool IsFriend(UNIT_CAMP camp) => camp == Camp;
    public bool IsFriend(BattleUnit? unit) => unit != null && IsFriend(unit.Camp);
    public bool IsEnemy(UNIT_CAMP camp) => camp != Camp && camp != UNIT_CAMP.Neutral && !IsNeutral();
    public bool IsEnemy(BattleUnit? unit) => unit != null && IsEnemy(unit.Camp);
    public LayerSceneTag GetSceneTag() => BattleUnitSceneTagData.tag;
    /// <summary>Returns whether hits can currently knock the unit back.</summary>
    public bool CanBePush() => StateController.CanBePush();

    /// <summary>Returns whether a hit can target the given unit. Does not check whether the unit is an enemy.</summary>
    public virtual bool CanAttackTarget(BattleUnit? unit, HIT_OUTPUT_TYPE hitType)
    {
        if (unit == null || !unit.IsExist())
            return false;
        if (hitType == HIT_OUTPUT_TYPE.DAMAGE && !unit.StateController.CanBeTargeted())
            return false;
        return unit is not BattleActor actor || actor.GetCurActionStateId() != ACTION_STATE.Dead;
    }

    /// <summary>Returns the unit's radius, which scripts use when they search for units in a sector. Hit detection uses the hurtbox instead.</summary>
    public virtual FFactor GetHurtRadius() => FFactor.zero;

    /// <summary>Returns the unit's hurtbox in world space.</summary>
    public virtual FBox3 GetWorldHurtBox()
    {
        if (!m_StaticHurtBox.IsValid)
            m_StaticHurtBox = FallbackHurtBox;
        return m_WorldHurtBox = ToWorldBox(m_StaticHurtBox);
    }

    /// <summary>Sets <see cref="CounterBox"/>. This default implementation clears it, because most units cannot counter attacks.</summary>
    public virtual void InitCountermeasuresBox(int[]? offset, int[]? bSize)
    {
        m_CounterBox.SetInvalid();
        m_WorldCountermeasuresBox.SetInvalid();
    }

    public virtual FBox3 GetWorldCountermeasuresBox()
    {
        if (m_CounterBox.IsValid)
            m_WorldCountermeasuresBox = ToWorldBox(m_CounterBox);
        return m_WorldCountermeasuresBox;
    }

    /// <summary>Called when a skill aura with a MARK action starts or stops affecting the unit.</summary>
    public virtual void OnCounterMaskEvent(bool isEntry, string manskName)
    {
    }

    /// <summary>Called when a skill aura with a PANDORA action starts or stops affecting the unit. pandoraId is the id of a battle script.</summary>
    public virtual void OnCounterPandoraEvent(bool isEnter, int pandoraId)
    {
    }

    /// <summary>Called when a skill aura with a BUFF action starts or stops affecting the unit.</summary>
    public virtual void OnCounterBuffEvent(bool isEntry, int buffId)
    {
    }

    public void AddAttacker(BattleActor attacker)
    {
        if (attacker.Type == ENTITY_TYPE.Monster)
            attackers.TryAdd(attacker.EntityIndex, attacker);
    }

    public void RemoveAttacker(BattleActor attacker)
    {
        if (attacker.Type == ENTITY_TYPE.Monster)
            attackers.Remove(attacker.EntityIndex);
    }

    /// <summary>
    /// Returns how many monsters with the given attacker type (see MonsterConfig.attDis) are attacking the unit. Does not count dead and dying monsters. Their
    /// attack only ends when their body is removed.
    /// </summary>
    public int GetAttackerNum(int attackerType)
    {
        int count = 0;
        foreach (var (_, attacker) in attackers)
            if (attacker is BattleMonster monster && monster.UnitData.MonsterData!.attDis == attackerType && !monster.IsDead() && !monster.IsReadyDead())
                count++;
        return count;
    }

    public void SetTrajectLockTargetId(int targetId) => TrajectLockTargetList.Add(targetId);

    public void SetWeaponElementType(int[]? types) => m_DamageElementList = types == null ? null : Array.ConvertAll(types, type => (DAMAGE_ELEMENT_TYPE)type);
    public void SetWeaponElementTypes(DAMAGE_ELEMENT_TYPE[]? types) => m_DamageElementList = types?.ToArray();

    /// <summary>Adds elemental damage types to the weapon. Skips types that the weapon already has.</summary>
    public void AddWeaponElementType(int[]? types)
    {
        if (types is not { Length: > 0 })
            return;
        if (m_DamageElementList == null)
        {
            SetWeaponElementType(types);
            return;
        }
        var missing = ObjectPool<List<DAMAGE_ELEMENT_TYPE>>.Alloc();
        foreach (int type in types)
            missing.Add((DAMAGE_ELEMENT_TYPE)type);
        foreach (var existing in m_DamageElementList)
            missing.Remove(existing);
        if (missing.Count > 0)
            m_DamageElementList = [.. m_DamageElementList, .. missing];
        ObjectPool<List<DAMAGE_ELEMENT_TYPE>>.Free(missing);
    }

    /// <summary>Creates a box from its centre and size in world units. Returns an invalid box if either array has fewer than three values.</summary>
    protected static FBox3 CreateBox(float[]? centre, float[]? size) =>
        centre is [var x, var y, var z, ..] && size is [var width, var height, var depth, ..]
            ? new FBox3(new FVector3(x, y, z), new FVector3(width, height, depth))
            : default;

    /// <summary>Converts a box from the unit's local space, in which the unit faces +x, to world space.</summary>
    protected FBox3 ToWorldBox(FBox3 box)
    {
        var worldBox = new FBox3();
        worldBox.Offset(box, m_Position.x, m_Position.y, m_Position.z, FFactor.one, GetFaceDirection() < 0);
        return worldBox;
    }
}
