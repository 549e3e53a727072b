using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Shell.Audio;

namespace Frameward.Game.Battle.Units;

/// <summary>Anything that lives in a battle scene: its identity, its life state, its place and the master it belongs to.</summary>
public abstract class BattleEntity : IDispose
{
    protected const int UnitsPerDegree = 10000;

    // The two headings that a model can have: 90 degrees looks along +x, 270 along -x.
    private const int RightHeading = 90 * UnitsPerDegree, LeftHeading = 270 * UnitsPerDegree;

    protected UNIT_LIFE_STATE m_LifeState;
    protected FVector3 m_Position;
    protected FVector3 m_Rotation;
    protected FVector3 m_Scale = FVector3.one;

    protected BattleEntity() => AssignEntityId();

    public int EntityIndex { get; set; }
    public ENTITY_TYPE Type { get; set; }

    /// <summary>While set, nothing can take HP from this entity.</summary>
    public bool IsRebirthProtect { get; set; }

    /// <summary>Whether the entity stays behind when the party moves to another room.</summary>
    public bool IsSceneTransferDispose { get; private set; } = true;

    public int MasterId { get; set; }
    public ENTITY_TYPE MasterType { get; set; }
    public int CasterSkillId { get; private set; }
    public int CasterSkillUniHash { get; private set; }

    /// <summary>The entity dies with its master.</summary>
    public bool LiveLink { get; private set; }

    public bool UseLifetime { get; private set; }
    public int Lifetime { get; private set; }
    public int BirthPastTime { get; set; }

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

    /// <summary>The master while it is in the scene, or the entity itself when it has none.</summary>
    public BattleEntity? GetMaster() => HasMaster() ? FindEntity(MasterId) : this;

    /// <summary>The last master that can still be found, going from master to master.</summary>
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

    /// <summary>1 when the entity looks along +x, else -1.</summary>
    public int GetFaceDirection() => m_Rotation.y == RightHeading ? 1 : -1;

    public FVector3 GetFoward() => GetDirection(ToDegrees(m_Rotation.y));

    /// <summary>Turns the entity to the side on which the point lies.</summary>
    public void LookTarget(FVector3 target)
    {
        var way = target - m_Position;
        if (way.x == 0 && way.z == 0)
            return;

        float heading = (FMath.atan2(way.x, way.z) / FFactor.pi * 180).single;
        SetRotation(new FVector3(m_Rotation.x, FMath.Float2IntWithFixed(heading, UnitsPerDegree, 100, MidpointRounding.ToEven), m_Rotation.z), true);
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

    public virtual void SetRotation(FVector3 rot, bool immediate)
    {
        rot.y = SnapHeading(rot.y);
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

    /// <summary>Plays a sound at a place. Answers its source; null when it cannot be played.</summary>
    public virtual AudioSource? PlayAudio(int id, SceneObject? trans) =>
        AudioManager.Instance.Play3DSound(id, AudioManager.NonPlayerMixerPath, trans);

    public virtual AudioSource? PlayAudio(string soundName, SceneObject? trans) =>
        AudioManager.Instance.Play3DSound(soundName, AudioManager.NonPlayerMixerPath, trans, false);

    /// <summary>One logic step, taken when it is the turn of the entity's kind in the scene.</summary>
    public virtual void Step(int delta)
    {
    }

    /// <summary>The last step of every creation by the scene.</summary>
    public virtual void EndCreate()
    {
    }

    public virtual void Dispose()
    {
    }

    protected void AssignEntityId()
    {
        BattleMain.Instance.BattleScene?.CheckEntityLimit();
        // Displays create drops at different times on different machines, so drops are numbered apart.
        ref int counter = ref (this is BattleDrop ? ref BattleHashDefine.DropHash : ref BattleHashDefine.EntityHash);
        BattleHelper.GenerateGameHash(ref counter);
        EntityIndex = counter;
    }

    /// <summary>Turns a heading to the nearer side; straight towards or away from the viewer keeps the present side.</summary>
    protected int SnapHeading(int heading)
    {
        heading %= 360 * UnitsPerDegree;
        if (heading < 0)
            heading += 360 * UnitsPerDegree;
        return heading switch
        {
            > 0 and < 180 * UnitsPerDegree => RightHeading,
            > 180 * UnitsPerDegree => LeftHeading,
            _ => m_Rotation.y,
        };
    }

    protected static FFactor ToDegrees(int heading) => FFactor.NewVFactorF(heading / (float)UnitsPerDegree, 1);

    /// <summary>The unit vector on the ground that a heading in degrees points along.</summary>
    protected static FVector3 GetDirection(FFactor degrees)
    {
        FMath.sincos(out var sin, out var cos, degrees * FFactor.pi / 180);
        return new FVector3(sin.single, 0, cos.single);
    }

    private static BattleEntity? FindEntity(int entityId) => BattleMain.Instance.BattleScene?.GetUnit<BattleEntity>(entityId);
}

public enum UNIT_LIFE_STATE
{
    None = 0,
    Alive = 1,
    Dead = 2,
    CanRemove = 3,
    Removed = 4,
}

/// <summary>Names under which a playing skill remembers places.</summary>
public static class BattlePosTag
{
    /// <summary>Where summoned entities appear unless the skill names another place.</summary>
    public const string SUMMON = "Summon";
}
