using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Shell.Audio;

namespace Frameward.Game.Battle.Units;

/// <summary>Base class of all objects in a battle scene, such as units, projectiles and drops.</summary>
public abstract class BattleEntity : IDispose
{
    protected const int HeadingUnitsPerDegree = 10000;

    // Models only face +x (90 degrees) or -x (270 degrees).
    private const int RightHeading = 90 * HeadingUnitsPerDegree, LeftHeading = 270 * HeadingUnitsPerDegree;

    protected UNIT_LIFE_STATE m_LifeState;
    protected FVector3 m_Position;
    protected FVector3 m_Rotation;
    /// <summary>The scale, where 10000 is the normal size.</summary>
    protected FVector3 m_Scale = FVector3.one;

    protected BattleEntity() => AssignEntityId();

    public int EntityIndex { get; set; }
    public ENTITY_TYPE Type { get; set; }

    /// <summary>While true, the entity cannot lose HP.</summary>
    public bool IsRebirthProtect { get; set; }

    /// <summary>Whether the entity is removed when the party moves to another room. Has no effect on drops, treasure boxes and destructible objects.</summary>
    public bool IsSceneTransferDispose { get; private set; } = true;

    /// <summary>
    /// The id of the entity that summoned this one, or 0 if there is none. Only set for monsters, regions, destructible objects and spawners.
    /// </summary>
    public int MasterId { get; set; }
    public ENTITY_TYPE MasterType { get; set; }
    public int CasterSkillId { get; private set; }
    public int CasterSkillUniHash { get; private set; }

    /// <summary>Whether a summoned monster dies, or a summoned spawner stops, when its master dies.</summary>
    public bool LiveLink { get; private set; }

    /// <summary>Whether the entity expires after Lifetime. Has no effect on regions, whose lifetime comes from their config.</summary>
    public bool UseLifetime { get; private set; }
    /// <summary>The total lifetime in ms, not the time left. Ignored if UseLifetime is false.</summary>
    public int Lifetime { get; private set; }
    /// <summary>The elapsed lifetime in ms. Only advances while UseLifetime is true.</summary>
    public int BirthPastTime { get; set; }

    /// <summary>Whether the local player can hear the entity. False if it is in a scene layer that the player cannot see.</summary>
    private protected virtual bool IsAudible => true;
    /// <summary>The audio mixer group of the entity's sounds.</summary>
    private protected virtual string MixerPath => AudioManager.NonPlayerMixerPath;

    public int GetEntityId() => EntityIndex;
    public override int GetHashCode() => EntityIndex;

    public bool IsAlive() => m_LifeState == UNIT_LIFE_STATE.Alive;
    public bool IsDead() => m_LifeState > UNIT_LIFE_STATE.Alive;
    public bool IsExist() => m_LifeState < UNIT_LIFE_STATE.CanRemove;
    public bool CanRemove() => m_LifeState == UNIT_LIFE_STATE.CanRemove;

    public FVector3 GetPosition() => m_Position;
    public FVector3 GetRotation() => m_Rotation;
    public FVector3 GetScale() => m_Scale;
    public FVector3 GetXZPosition() => new(m_Position.x, 0, m_Position.z);

    public void SetMasterId(int id, ENTITY_TYPE masterType)
    {
        MasterId = id;
        MasterType = masterType;
        OnSetMaster();
    }

    public bool HasMaster() => MasterId != 0;

    /// <summary>Returns the master of this entity, or this entity if it has no master. Returns null if the master is not in the scene.</summary>
    public BattleEntity? GetMaster() => HasMaster() ? FindEntity(MasterId) : this;

    /// <summary>Follows the chain of masters and returns the last one that is in the scene, or this entity if there is none.</summary>
    public BattleEntity GetRootMaster()
    {
        var root = this;
        while (root.HasMaster() && FindEntity(root.MasterId) is { } master)
            root = master;
        return root;
    }

    public void SetMasterFreeSkill(int id, int freeHash)
    {
        CasterSkillId = id;
        CasterSkillUniHash = freeHash;
    }

    public void SetLiveLink(bool liveLink) => LiveLink = liveLink;
    public void SetUseLifetime(bool useLifetime) => UseLifetime = useLifetime;
    public void SetLifeTime(int ms) => Lifetime = ms;
    public void SetSceneTransferDispose(bool dispose) => IsSceneTransferDispose = dispose;

    /// <summary>Returns 1 if the entity faces +x, or -1 if it faces -x.</summary>
    public int GetFaceDirection() => m_Rotation.y == RightHeading ? 1 : -1;

    public FVector3 GetFoward() => GetDirection(ToDegrees(m_Rotation.y));

    /// <summary>Turns the entity left or right to face a position.</summary>
    public void LookTarget(FVector3 target)
    {
        var way = target - m_Position;
        if (way.x == 0 && way.z == 0)
            return;

        float heading = (FMath.atan2(way.x, way.z) / FFactor.pi * 180).single;
        SetRotation(new FVector3(m_Rotation.x, FMath.Float2IntWithFixed(heading, HeadingUnitsPerDegree, 100, MidpointRounding.ToEven), m_Rotation.z), true);
    }

    public virtual void OnSetMaster()
    {
    }

    public virtual void SetPosition(FVector3 pos, bool immediate)
    {
        if (pos == m_Position)
            return;
        m_Position = pos;
        if (immediate)
            UpdatePositionGraphic(1);
    }

    /// <summary>Turns the entity to face left or right. If immediate is false, an actor does not turn until its next logic step.</summary>
    public virtual void SetRotation(FVector3 rot, bool immediate)
    {
        rot.y = SnapHeadingToLeftOrRight(rot.y);
        if (rot == m_Rotation)
            return;
        m_Rotation = rot;
        if (immediate)
            UpdateRotationGraphic();
    }

    public virtual void SetScale(FVector3 scale)
    {
        if (scale == m_Scale)
            return;
        m_Scale = scale;
        UpdateScaleGraphic();
    }

    public virtual void UpdatePositionGraphic(float lerpValue)
    {
    }

    public virtual void UpdateRotationGraphic()
    {
    }

    public virtual void UpdateScaleGraphic()
    {
    }

    /// <summary>Plays a sound at a scene object. Returns the audio source, or null if the sound cannot be played or heard.</summary>
    public AudioSource? PlayAudio(int id, SceneObject? trans) => CanPlayAudio(isLoop: false) ? AudioManager.Instance.Play3DSound(id, MixerPath, trans) : null;

    public AudioSource? PlayAudio(string soundName, SceneObject? trans, bool isLoop = false) =>
        CanPlayAudio(isLoop) ? AudioManager.Instance.Play3DSound(soundName, MixerPath, trans, isLoop) : null;

    /// <summary>Called by the scene in every logic step, except for heroes, pets and NPCs.</summary>
    public virtual void Step(int delta)
    {
    }

    /// <summary>Called by the scene once a hero, monster, NPC or BattleSummon has been created. Not called for a BattleAttractSummon.</summary>
    public virtual void EndCreate()
    {
    }

    public virtual void Dispose()
    {
    }

    protected void AssignEntityId()
    {
        BattleMain.Instance.BattleScene?.ThrowIfEntityLimitReached();
        // Drops have their own id counter, because clients create drops at different times.
        ref int counter = ref (this is BattleDrop ? ref BattleHashDefine.DropHash : ref BattleHashDefine.EntityHash);
        BattleHelper.GenerateGameHash(ref counter);
        EntityIndex = counter;
    }

    /// <summary>
    /// Returns the heading of the +x or -x direction, whichever is closer to the given heading. If both are equally close, returns the entity's current
    /// heading.
    /// </summary>
    protected int SnapHeadingToLeftOrRight(int heading)
    {
        heading %= 360 * HeadingUnitsPerDegree;
        if (heading < 0)
            heading += 360 * HeadingUnitsPerDegree;
        return heading switch
        {
            > 0 and < 180 * HeadingUnitsPerDegree => RightHeading,
            > 180 * HeadingUnitsPerDegree => LeftHeading,
            _ => m_Rotation.y,
        };
    }

    protected static FFactor ToDegrees(int heading) => FFactor.NewVFactorF(heading / (float)HeadingUnitsPerDegree, 1);

    /// <summary>Converts a heading in degrees to a horizontal unit vector.</summary>
    protected static FVector3 GetDirection(FFactor degrees)
    {
        FMath.sincos(out var sin, out var cos, degrees * FFactor.pi / 180);
        return new FVector3(sin.single, 0, cos.single);
    }

    // Skips the sounds of missed steps while a spectator catches up, because too many would play at the same time. Looped sounds may continue afterwards.
    private bool CanPlayAudio(bool isLoop) => IsAudible && (isLoop || !BattleHelper.IsSpectatorCatchingUpWhileLoading());

    private static BattleEntity? FindEntity(int entityId) => BattleMain.Instance.BattleScene?.GetUnit<BattleEntity>(entityId);
}

public enum UNIT_LIFE_STATE
{
    /// <summary>The initial state. For example, a drop is in this state until it lands. NPCs and treasure boxes never leave it.</summary>
    None = 0,
    Alive = 1,
    Dead = 2,
    CanRemove = 3,
    Removed = 4,
}

/// <summary>Tags of the positions that skills store.</summary>
public static class BattlePosTag
{
    /// <summary>Key of the position where the actor last summoned an entity with a skill.</summary>
    public const string SUMMON = "Summon";
}
