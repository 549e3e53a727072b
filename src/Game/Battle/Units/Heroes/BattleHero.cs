namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>The actor that a player owns: driven by the player's commands or, while automatic fighting is on, by its agent.</summary>
public sealed partial class BattleHero : BattleActor
{
    private static readonly FBox3 DefaultHurtBox = new(new FVector3(0, 10000, 0), new FVector3(10000, 20000, 20000));

    private PlayerData? m_PlayerData;
    private FBox3 m_JobHurtBox;
    private FBox3 _lyingHurtBox;
    private FFactor m_HurtRadius = FFactor.zero;

    public BattleHero()
    {
        AngryControl = new AngryControl(this);
    }

    /// <summary>Unlike other units, a hero always has attributes.</summary>
    public BattleAttribute Attr => UnitData.Attr!;

    public AngryControl AngryControl { get; }
    public BattlePet? BattlePet { get; set; }

    /// <summary>The player that the hero belongs to; null before <see cref="Create"/> and after the hero is disposed.</summary>
    public PlayerData? PlayerData => m_PlayerData;

    public JobConfig? JobConfig => m_PlayerData?.jobConfig;

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>The portal in which the hero stands.</summary>
    public BattleRegion? BattleDoor { get; private set; }

    /// <summary>Global id of the room behind the door at which the hero stands, -1 for none.</summary>
    public int StandDoorGlobalId { get; set; } = -1;

    public LevelScenePortalDirType StandDoorDir { get; set; } = LevelScenePortalDirType.None;

    // Scripts make a hero start with a share of its max HP (thousandths, 0 for all) or with less by an amount.
    public int EnterBattleReduceHPRate { get; set; }
    public int EnterBattleReduceHP { get; set; }

    public override ulong GetUid() => m_PlayerData?.Uid ?? 0;
    public ulong GetRoleId() => m_PlayerData?.RoleId ?? 0;
    public int GetSeat() => m_PlayerData?.Seat ?? 0;
    public override int GetLevel() => m_PlayerData?.RoleLevel ?? 0;

    /// <summary>Builds the hero from its player's data; mainHero marks the one of this client's player.</summary>
    public void Create(PlayerData playerData, bool mainHero, UnitAvatar? avatar)
    {
        OnCreate();
        SetSceneTransferDispose(false);
        m_PlayerData = playerData;
        if (m_LifeState != UNIT_LIFE_STATE.None)
            return;

        m_HurtRadius = new FFactor(DataManager.GetContainer<BattleGlobalsConfig>().Global.heroHurtRadius * 1000);
        Type = ENTITY_TYPE.Hero;
        m_IsMainActor = mainHero;
        UnitData = BattleUnitData.GetHeroAttribute(this, playerData, null, false);
        if (avatar == null)
        {
            Avatar.Create(playerData);
        }
        else
        {
            Avatar = avatar;
            avatar.m_Owner = this;
        }
        ResetData(playerData, true, false);
        AIEnable = false;
        OnCreateFinished();
        ApplyLevelBuffs();
    }

    public override void OnCreateFinished()
    {
        InitProtectCheck();
        base.OnCreateFinished();
        InitItem(m_PlayerData!);
        SetMaxHpChangeEnable(true);
        InitHurtBoxes();
        CheckWeapon();
        CreatePet();
    }

    public override void SetScene(BattleScene scene)
    {
        BattleDoor = null;
        base.SetScene(scene);
        BattlePet?.SetScene(scene);
    }

    public override bool UpdateLogic(int delta)
    {
        if (!base.UpdateLogic(delta))
            return false;
        AngryControl.UpdateLogic(delta);
        if (AIEnable)
            Agent?.UpdateLogic(delta);
        return true;
    }

    public override FFactor GetHurtRadius() => m_HurtRadius;

    public override FBox3 GetWorldHurtBox()
    {
        bool lying = _lyingHurtBox.IsValid && GetCurActionStateId() == ACTION_STATE.Lying;
        m_StaticHurtBox = lying ? _lyingHurtBox : m_JobHurtBox;
        return PlaceHurtBox();
    }

    public override void InitCountermeasuresBox(int[]? offset, int[]? bSize)
    {
        if (Box(offset, bSize) is { } box)
            m_CounterBox = box;
    }

    /// <summary>A dead hero is never hit.</summary>
    public override bool CanBeDeadHurt() => false;

    /// <summary>Turns max HP into the HP with which the hero starts the battle.</summary>
    public void GetDealCurrentHP(ref int maxHp)
    {
        if (EnterBattleReduceHPRate > 0)
            maxHp = maxHp * new FFactor(EnterBattleReduceHPRate, 1000);
        int rest = maxHp - Math.Max(0, EnterBattleReduceHP);
        maxHp = rest < 0 ? 1 : rest;
    }

    public void Show(bool isShow)
    {
        if (isShow)
            Avatar.Show();
        else
            Avatar.Hide();
    }

    public BattleActorSyncCheckData GetSyncData()
    {
        var data = CreateSyncData();
        data.name = m_PlayerData?.RoleName ?? "";
        data.fs = TakeFreeSkills();
        data.joyX = m_SkillJoyMoveDir.x;
        data.joyY = m_SkillJoyMoveDir.y;
        data.totalHurt = BattleMain.Instance.Statistics?.GetHurtAmount(GetUid()) ?? 0;
        return data;
    }

    public override void Dispose()
    {
        base.Dispose();
        DisposeItems();
        BattlePet?.Dispose();
        AngryControl.Dispose();
        m_PlayerData = null;
        BattleDoor = null;
    }

    private void InitHurtBoxes()
    {
        var job = JobConfig!;
        m_JobHurtBox = Box(job.staticHurtBoxOffsets, job.staticHurtBoxSizes);
        if (!m_JobHurtBox.IsValid)
            m_JobHurtBox = DefaultHurtBox;
        _lyingHurtBox = Box(job.staticLyingBoxOffsets, job.staticLyingBoxSizes) ?? default;
        InitCountermeasuresBox(job.counterBoxOffsets, job.counterBoxSizes);
    }

    private static FBox3? Box(int[]? centre, int[]? size) =>
        centre is [var x, var y, var z] && size is [var width, var height, var depth]
            ? new FBox3(new FVector3(x, y, z), new FVector3(width, height, depth))
            : null;
}

public static class MoveAngleDefine
{
    /// <summary>The angle that stands for no direction in a hero's movement.</summary>
    public const int StopAngle = -999;
}

/// <summary>Direction of the skill joystick, each part from -1 to 1.</summary>
public readonly record struct JoyVec(int x, int y)
{
    public static readonly JoyVec zero;
}
