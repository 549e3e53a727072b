using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Netprotocol;

namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>The actor that a player controls. During auto-battle, an AI agent controls it instead.</summary>
public sealed partial class BattleHero : BattleActor
{
    private static readonly FBox3 DefaultHurtBox = new(new FVector3(0, 10000, 0), new FVector3(10000, 20000, 20000));

    private PlayerData? m_PlayerData;
    private bool m_AiStateInited;
    private FBox3 m_JobHurtBox;
    private FBox3 _knockdownHurtBox;
    /// <summary>The hero's radius in ten-thousandths of a metre. Scripts use it when they search for units in a sector.</summary>
    private FFactor m_HurtRadius = FFactor.zero;

    public BattleHero()
    {
        AngryControl = new AngryControl(this);
    }

    /// <summary>Attributes of the hero. Never null.</summary>
    public BattleAttribute Attr => UnitData.Attr!;

    public AngryControl AngryControl { get; }
    public BattlePet? BattlePet { get; set; }

    /// <summary>Data of the player who owns the hero. Null before <see cref="Create"/> and after <see cref="Dispose"/>.</summary>
    public PlayerData? PlayerData => m_PlayerData;

    public JobConfig? JobConfig => m_PlayerData?.jobConfig;

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>Name of the behaviour tree for auto-battle.</summary>
    public string BehaviorTreeName => GetBehaviorTreeName(JobConfig);

    internal static string GetBehaviorTreeName(JobConfig? job) => "Player/" + (job?.autoFightAI is { Length: > 0 } tree ? tree : "DefaultPlayer");

    /// <summary>Returns the hero's id in this battle, not the id of the player's account.</summary>
    public override ulong GetUid() => m_PlayerData?.Uid ?? 0;
    public ulong GetRoleId() => m_PlayerData?.RoleId ?? 0;
    public int GetSeat() => m_PlayerData?.Seat ?? 0;
    public override int GetLevel() => m_PlayerData?.RoleLevel ?? 0;
    /// <summary>Unused. Changes the level in the player's data without updating the hero's attributes.</summary>
    public void ResetLevel(int level) => m_PlayerData?.RoleLevel = level;
    /// <summary>Returns the score that determines the bonuses of the hero's temporary equipment.</summary>
    public int GetLiZhanScore() => m_PlayerData?.LizhanScore ?? 0;
    /// <summary>
    /// Returns the bonus effects that belong to the rage system. If there are none, the hero's rage meter does not fill over time or when skills hit.
    /// </summary>
    public List<ItemSecretAttr>? GetHeartSourceClientInfo() => m_PlayerData?.heartSourceBattleInfo;

    /// <summary>Returns whether the player has equipped a rune with the given RuneItemConfig id. This is not the id of the rune's ItemConfig.</summary>
    public bool HasRune(int configId)
    {
        if (m_PlayerData?.RuneList is { } runes)
            foreach (var rune in runes)
                if (rune.runeItemId == configId)
                    return true;
        return false;
    }

    /// <summary>Creates the hero from the player's data. mainHero is true for the local player's hero.</summary>
    public void Create(PlayerData playerData, bool mainHero, UnitAvatar? avatar)
    {
        OnCreate();
        SetSceneTransferDispose(false);
        m_PlayerData = playerData;
        if (m_LifeState != UNIT_LIFE_STATE.None)
            return;

        m_HurtRadius = new FFactor(Global.heroHurtRadius * 1000);
        Type = ENTITY_TYPE.Hero;
        m_IsMainActor = mainHero;
        CreateSkillBag();
        UnitData = BattleUnitData.GetHeroAttribute(this, playerData, null, false);
        InitAvatar(playerData, avatar);
        SetJobAnimation(UnitData.JobId);
        AIEnable = false;
        // Place the hero before its equipment and pet take effect, because their scripts can read its position.
        CurScene.SetHeroBirthPosition(this, new FVector3(playerData.BornPosition), new FVector3(0f, playerData.BornDirection, 0f), false);
        OnCreateFinished();
        EventDispatcher.AddListener(BATTLE_UNIT_EVENT.BattleFinishBlackScreen, OnBattleFadeIn);
        m_RebirthSoundKey = $"RebirthAudio_{EntityIndex}";
        m_DeadSoundKey = $"DeadAudio_{EntityIndex}";
    }

    /// <summary>
    /// Adds the attributes and equipment from the player's data to the hero. If init is true, also creates the skill slots. isRebirth is true if the hero is
    /// revived or reset, and false for a new hero.
    /// </summary>
    public override void ResetData(PlayerData data, bool init, bool isRebirth)
    {
        base.ResetData(data, init, isRebirth);
        m_PlayerData = data;
        if (init)
            ResetSkills(true);
    }

    /// <summary>Called after all heroes in the battle have been created.</summary>
    public void AllHerosCreated() => BattlePet?.AllHeroCreated();

    /// <summary>Detaches the avatar without destroying it, so that another hero can use it.</summary>
    public void DiscardAvatar() => Avatar = new UnitAvatar(this);

    public override void SetScene(BattleScene scene)
    {
        BattleDoor = null;
        base.SetScene(scene);
        BattlePet?.SetScene(scene);
    }

    public override bool UpdateLogic(int delta)
    {
        bool isActive = base.UpdateLogic(delta);
        if (isActive)
        {
            AngryControl.UpdateLogic(delta);
            if (!m_AiStateInited)
                CreateAgent();
            if (AIEnable && BattleMain.Instance.Battle is { IsFightInterrupted: true } or { IsCountingDown: true })
                StopMove();
            else if (AIEnable)
                Agent?.UpdateLogic(delta);
        }
        ResendPlayerInputIfNeeded();
        ResendLostButtonReleasesIfNeeded();
        return isActive;
    }

    public override void UpdateGraphic(int delta, float lerpValue)
    {
        base.UpdateGraphic(delta, lerpValue);
        UpdateSkillGraphic(delta, lerpValue);
    }

    public override FFactor GetHurtRadius() => m_HurtRadius;

    /// <summary>Returns the hurtbox in world space. If the current frame of a skill defines its own hurtbox, returns that one.</summary>
    public override FBox3 GetWorldHurtBox()
    {
        bool isLying = _knockdownHurtBox.IsValid && GetCurActionStateId() == ACTION_STATE.Lying;
        m_StaticHurtBox = isLying ? _knockdownHurtBox : m_JobHurtBox;
        return UpdateWorldHurtBox();
    }

    /// <summary>Sets the box in which the hero detects attacks that it can counter.</summary>
    public override void InitCountermeasuresBox(int[]? offset, int[]? bSize)
    {
        if (CreateBox(offset, bSize) is { } box)
            m_CounterBox = box;
    }

    /// <summary>Gives the hero the buff while the aura affects it. The sample game uses this to show that a dodge would parry the attack.</summary>
    public override void OnCounterBuffEvent(bool isEntry, int buffId)
    {
        if (isEntry)
            BuffControl.TryAddBuff(buffId, 0, 0, this, this, false, null);
        else
            BuffController.RemoveBuffWithId(buffId, 1);
    }

    public BattleActorSyncCheckData GetSyncData()
    {
        var data = CreateCommonSyncData();
        data.name = m_PlayerData?.RoleName ?? "";
        data.fs = FreeSkills;
        data.joyX = m_SkillJoyMoveDir.x;
        data.joyY = m_SkillJoyMoveDir.y;
        data.totalHurt = BattleMain.Instance.Statistics?.GetHurtAmount(GetUid()) ?? 0;
        return data;
    }

    public override void Dispose()
    {
        EventDispatcher.RemoveListener(BATTLE_UNIT_EVENT.BattleFinishBlackScreen, OnBattleFadeIn);
        ClearPlayerControl();
        base.Dispose();
        DisposeSlotsAndSkillBag();
        DisposeItems();
        ClearTriggers();
        m_PlayerData?.Dispose();
        m_PlayerData = null;
        BattlePet?.Dispose();
        BattlePet = null;
        AngryControl.Dispose();
        BTimerManager.Instance.Destroy(m_RebirthSoundKey);
        BTimerManager.Instance.Destroy(m_DeadSoundKey);
    }

    private void InitAvatar(PlayerData player, UnitAvatar? existingAvatar)
    {
        if (existingAvatar == null)
        {
            Avatar.Create(player);
            return;
        }
        Avatar = existingAvatar;
        existingAvatar.m_Owner = this;
    }

    private void CreateCompanions(PlayerData player)
    {
        if (BattleManager.Instance.IsCindralLevel())
        {
            if (player.MainActorPartnerInfo is { } mainPartner)
                CreateSoulLinkEffect(mainPartner, this);
            foreach (var partner in player.ListSoulPartnerInfo)
                CreateSoulPartner(partner);
        }
        else if (!ClientPlayer.IsPvp && player.PetData?.battleShowPet is { configId: not 0 } pet)
        {
            BattlePet = new BattlePet();
            BattlePet.SetScene(CurScene);
            BattlePet.Create(pet, this);
        }
    }

    private void CreateAgent()
    {
        m_AiStateInited = true;
        Agent = Avatar.m_RootTransform?.Add<MainAgent>();
        Agent?.Bind(this, BehaviorTreeName);
    }

    private void InitHurtBoxes()
    {
        var job = JobConfig!;
        m_JobHurtBox = CreateBox(job.staticHurtBoxOffsets, job.staticHurtBoxSizes);
        if (!m_JobHurtBox.IsValid)
            m_JobHurtBox = DefaultHurtBox;
        _knockdownHurtBox = CreateBox(job.staticLyingBoxOffsets, job.staticLyingBoxSizes) ?? default;
        InitCountermeasuresBox(job.counterBoxOffsets, job.counterBoxSizes);
    }

    /// <summary>Creates a box from fixed-point values. The inherited overload takes float values in world units.</summary>
    private static FBox3? CreateBox(int[]? centre, int[]? size) =>
        centre is [var x, var y, var z] && size is [var width, var height, var depth]
            ? new FBox3(new FVector3(x, y, z), new FVector3(width, height, depth))
            : null;
}

public static class MoveAngleDefine
{
    /// <summary>Special angle that stops the movement.</summary>
    public const int StopAngle = -999;

    /// <summary>Returns 1 if an angle in thousandths of a degree points to the right, -1 if it points to the left, or 0 if it is vertical.</summary>
    public static int GetHorizontalDirection(int angle)
    {
        angle %= 360_000;
        return angle % 180_000 == 0 ? 0 : Math.Abs(angle) < 180_000 ? Math.Sign(angle) : -Math.Sign(angle);
    }
}

/// <summary>The direction of a joystick. Each component is -1, 0 or 1. Both are 0 if the stick is released.</summary>
public readonly record struct JoyVec(int x, int y)
{
    public static readonly JoyVec zero;
}
