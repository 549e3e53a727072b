using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units;

// Friend and foe, the boxes in which the unit can be hit, and who is after it.
public partial class BattleUnit
{
    protected static readonly FBox3 FallbackHurtBox = new(new FVector3(0, 5000, 0), new FVector3(10000, 10000, 20000));

    protected FBox3 m_StaticHurtBox;
    protected FBox3 m_WorldHurtBox;
    protected FBox3 m_CounterBox;
    protected FBox3 m_WorldCountermeasuresBox;
    private DAMAGE_ELEMENT_TYPE[]? m_DamageElementList;

    public UNIT_CAMP Camp { get; set; }
    public BattleUnitSceneTag BattleUnitSceneTagData { get; }

    /// <summary>What a monster holds against each of its attackers.</summary>
    public OrderedMap<BattleActor, int> HatredsDictionary { get; } = new();

    /// <summary>The monsters whose AI is attacking this unit, by uid.</summary>
    public OrderedMap<ulong, BattleActor> attackers { get; } = new();

    /// <summary>Entities that the unit's tracks and projectiles have locked on to.</summary>
    public List<int> TrajectLockTargetList { get; } = [];

    /// <summary>The elements of the unit's weapon; null for none.</summary>
    public DAMAGE_ELEMENT_TYPE[]? DamageElementList => m_DamageElementList;

    /// <summary>The box, seen from the unit, in which a countering unit notices an attack; not valid for most units.</summary>
    public FBox3 CounterBox => m_CounterBox;

    public void SetCamp(UNIT_CAMP camp) => Camp = camp;
    public bool IsNeutral() => Camp == UNIT_CAMP.Neutral;
    public bool IsFriend(UNIT_CAMP camp) => camp == Camp;
    public bool IsFriend(BattleUnit? unit) => unit != null && IsFriend(unit.Camp);
    public bool IsEnemy(UNIT_CAMP camp) => camp != Camp && camp != UNIT_CAMP.Neutral && !IsNeutral();
    public bool IsEnemy(BattleUnit? unit) => unit != null && IsEnemy(unit.Camp);
    public LayerSceneTag GetSceneTag() => BattleUnitSceneTagData.tag;
    public bool CanBePush() => StateController.CanBePush();

    /// <summary>Whether a hit may choose the unit at all; friend or foe is the caller's question.</summary>
    public virtual bool CanAttackTarget(BattleUnit? unit, HIT_OUTPUT_TYPE hitType)
    {
        if (unit == null || !unit.IsExist())
            return false;
        if (hitType == HIT_OUTPUT_TYPE.DAMAGE && !unit.StateController.CanBeTargeted())
            return false;
        return unit is not BattleActor actor || actor.GetCurActionStateId() != ACTION_STATE.Dead;
    }

    public virtual FFactor GetHurtRadius() => FFactor.zero;

    /// <summary>The box in the world in which the unit can be hurt now.</summary>
    public virtual FBox3 GetWorldHurtBox()
    {
        if (!m_StaticHurtBox.IsValid)
            m_StaticHurtBox = FallbackHurtBox;
        return m_WorldHurtBox = ToWorldBox(m_StaticHurtBox);
    }

    /// <summary>Units without a counter of their own forget the box.</summary>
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

    public virtual void OnCounterMaskEvent(bool isEntry, string manskName)
    {
    }

    public virtual void OnCounterPandoraEvent(bool isEnter, int pandoraId)
    {
    }

    public virtual void OnCounterBuffEvent(bool isEntry, int buffId)
    {
    }

    public void AddAttacker(BattleActor attacker)
    {
        if (attacker.Type == ENTITY_TYPE.Monster)
            attackers.TryAdd(attacker.GetUid(), attacker);
    }

    public void RemoveAttacker(BattleActor attacker)
    {
        if (attacker.Type == ENTITY_TYPE.Monster)
            attackers.Remove(attacker.GetUid());
    }

    /// <summary>How many monsters of an attack distance class are after the unit.</summary>
    public int GetAttackerNum(int attackerType)
    {
        int count = 0;
        foreach (var (_, attacker) in attackers)
            if (attacker is BattleMonster monster && monster.UnitData.MonsterData!.attDis == attackerType)
                count++;
        return count;
    }

    public void SetTrajectLockTargetId(int targetId) => TrajectLockTargetList.Add(targetId);

    public void SetWeaponElementType(int[]? types) => m_DamageElementList = types == null ? null : Array.ConvertAll(types, type => (DAMAGE_ELEMENT_TYPE)type);
    public void SetWeaponElementTypes(DAMAGE_ELEMENT_TYPE[]? types) => m_DamageElementList = types?.ToArray();

    /// <summary>Adds what the weapon does not have yet, counting equal elements one by one.</summary>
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

    /// <summary>A box by its centre and size in world units; not valid when a record lacks them.</summary>
    protected static FBox3 CreateBox(float[]? centre, float[]? size) =>
        centre is [var x, var y, var z, ..] && size is [var width, var height, var depth, ..]
            ? new FBox3(new FVector3(x, y, z), new FVector3(width, height, depth))
            : default;

    /// <summary>Places a box that is given for a unit looking along +x.</summary>
    protected FBox3 ToWorldBox(FBox3 box)
    {
        var worldBox = new FBox3();
        worldBox.Offset(box, m_Position.x, m_Position.y, m_Position.z, FFactor.one, GetFaceDirection() < 0);
        return worldBox;
    }
}
