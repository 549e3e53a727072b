using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.Heroes;

// How the hero dies and comes back, and how modes and scripts make it as new without a death.
public partial class BattleHero
{
    private const string RebirthProtectTimer = "RebirthProtect";
    private const int RebirthMonsterLifetime = 3000;

    // Scripts make a hero start with a share of its max HP (thousandths, 0 for all) or with less by an amount.
    public int EnterBattleReduceHPRate { get; set; }
    public int EnterBattleReduceHP { get; set; }

    /// <summary>Turns max HP into the HP with which the hero starts the battle.</summary>
    public void GetDealCurrentHP(ref int maxHp)
    {
        if (EnterBattleReduceHPRate > 0)
            maxHp = maxHp * new FFactor(EnterBattleReduceHPRate, 1000);
        int rest = maxHp - Math.Max(0, EnterBattleReduceHP);
        maxHp = rest < 0 ? 1 : rest;
    }

    /// <summary>A dead hero is never hit.</summary>
    public override bool CanBeDeadHurt() => false;

    public override void OnDeadExpand(bool ignoreDeadAni, bool isOnlyResetData)
    {
        if (!isOnlyResetData)
        {
            IsRebirthProtect = false;
            if (JobConfig?.deathSoundId is { } voice)
                PlaySound(m_DeadSoundKey, voice.id, voice.startTime);
        }
        EnterBattleReduceHPRate = EnterBattleReduceHP = 0;
        base.OnDeadExpand(ignoreDeadAni, isOnlyResetData);
        if (!isOnlyResetData)
            ExitBattlePortal();
        ResetSlotsOnDeath();
    }

    public override void AfterDeadState()
    {
        base.AfterDeadState();
        BattlePet?.Show(false);
        SetShadowEnable(false);
        BattleMain.Instance.Battle?.PlayerDead(this);
    }

    public override void Rebirth()
    {
        IsRebirthProtect = true;
        OnRebirth(false);
    }

    /// <summary>Gives the hero a new life; with isOnlyResetData nobody is told and nothing is shown.</summary>
    public void OnRebirth(bool isOnlyResetData)
    {
        if (m_PlayerData == null)
            return;
        if (!isOnlyResetData)
        {
            if (JobConfig?.rebirthSoundId is { } voice)
                PlaySound(m_RebirthSoundKey, voice.id, voice.startTime);
            TimerController.Destroy(BaseBattle.RebirthOfferTimer);
        }
        BeginLife(isOnlyResetData ? LifeStart.Renewal : LifeStart.Rebirth);
    }

    protected override void BuildSheet(LifeStart how)
    {
        var player = m_PlayerData!;
        bool isBirth = how == LifeStart.Birth;
        if (!isBirth)
        {
            BattleUnitData.ResetAttr(this, BattleUnitData.GetHeroAttrId(player), player.RoleLevel);
            ForgetSkillChanges();
        }
        ResetData(player, isBirth, !isBirth);
        CheckWeapon(player);
        if (isBirth)
            CollectAttributeSources(player);
    }

    protected override void ApplyRandEffects(LifeStart how)
    {
        if (BattleManager.Instance.IsCindralLevel())
        {
            // Scripts change the sheet with which the hero will fight.
            RandEffectControl.ApplyRandEffects(RandEffects.Changes);
            CindralLevelResetAttr(m_PlayerData!);
            RandEffectControl.ApplyRandEffects(RandEffects.Scripts);
        }
        else
        {
            RandEffectControl.ApplyRandEffects(RandEffects.All);
        }
        AngryControl.SheetBuilt();
    }

    protected override void BeginOwnLife(LifeStart how)
    {
        var player = m_PlayerData!;
        if (how == LifeStart.Birth)
        {
            ApplySlotLevelChanges();
            ApplyExtraBuffs(player);
            ShowName(player);
            if (BattleMain.Instance.GetLevelType() != BATTLE_LEVEL_TYPE.TavrenPvp)
                InitPlayerControl();
            InitItem(player);
            StartSlotQtes();
            CreateCompanions(player);
            SetMaxHpChangeEnable(true);
            InitHurtBoxes();
            ApplyLevelBuffs();
            return;
        }

        SetMaxHpChangeEnable(true);
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnRebirthFinish, (int)CurScene.GetSceneType());
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnRandEffectsApplyFinish);
        if (how == LifeStart.Rebirth)
            AnnounceRebirth();
        ApplySlotLevelChanges();
        ResetSkills(false);
        StartSlotQtes();
        InitSkillJoystick();
        if (how == LifeStart.Rebirth)
            FreeRebirthSkill();
        ApplyExtraBuffs(player);
        ApplyLevelBuffs();
        if (GetSceneTag() != LayerSceneTag.Layer0)
            CurScene.ApplyHeroToSceneLayer(this, GetSceneTag(), false);
        if (AIToggle)
            SetAiEnable(true);
    }

    /// <summary>Makes the hero as it was at the start, and puts it back there unless it trains by itself.</summary>
    public void ResetAllData()
    {
        Renew();
        if (!BattleManager.Instance.IsSelfTrain() && m_PlayerData is { } player)
        {
            CurScene.Place(this, new FVector3(player.BornPosition));
            SetRotation(new FVector3(0f, player.BornDirection, 0f), true);
        }
        RecoverToBirthHeight(true);
        EndFlight();
    }

    /// <summary>Makes the hero as new after a change of the room's layer, except for its wounds.</summary>
    public void TransferSceneLayerRefresh()
    {
        int hp = Attr.HP;
        Renew();
        if (hp < Attr.GetMaxHp())
            Attr.ChangeHp(hp - Attr.GetMaxHp(), 0, new HPChangeInfo(HP_CHANGE_TYPE.Mechanism, 0, DAMAGE_TYPE.None), true, true, false);
    }

    private void Renew()
    {
        OnDeadExpand(true, true);
        OnRebirth(true);
    }

    private void AnnounceRebirth()
    {
        Show(true);
        BattleMain.Instance.Battle?.PlayerRebirth(this);
        BattleView.Effects.SpawnEffect(EntityIndex, "EF_Commom_Rebron01", Avatar.m_RootTransform?.WorldPosition ?? Vec3.Zero, false);
    }

    /// <summary>For a while a helper stands by the hero, and nothing can hurt it.</summary>
    private void FreeRebirthSkill()
    {
        IsRebirthProtect = true;
        TimerController.AddTimer(RebirthProtectTimer, Global.rebirthNoHurtTime, _ => IsRebirthProtect = false);
        if (DataManager.GetContainer<MonstersConfig>().GetData(Global.heroRebirthMonster) is not { } config)
        {
            GameLog.LogError("Summon nonexistent Monster: " + Global.heroRebirthMonster);
            return;
        }
        if (CurScene.CreateMonster(new LevelMonsterData(config), this, m_Position, m_Rotation, true) is { } caster)
        {
            caster.SetMasterId(EntityIndex, Type);
            caster.SetLiveLink(false);
            caster.SetUseLifetime(true);
            caster.SetLifeTime(RebirthMonsterLifetime);
        }
        AddOwnBuff(Global.rebirthBuffId);
    }
}
