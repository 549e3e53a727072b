using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.Heroes;

// Death, revival and reset of a hero.
public partial class BattleHero
{
    private const string RevivalProtectionTimerName = "RebirthProtect";
    private const int RevivalSummonLifetimeMs = 3000;

    // HP of the hero at the start of the battle, in thousandths of max HP. 0 means full HP. Set by scripts, and cleared when the hero dies or is reset.
    public int EnterBattleReduceHPRate { get; set; }
    // The HP deducted at the start of the battle. Set by scripts, and cleared when the hero dies or is reset.
    public int EnterBattleReduceHP { get; set; }

    /// <summary>
    /// Calculates the HP that the hero has at the start of the battle and after each revival or reset. This is the maximum HP, unless scripts have reduced it.
    /// <paramref name="maxHp"/> contains the maximum HP on entry and the calculated HP on return.
    /// </summary>
    public void GetDealCurrentHP(ref int maxHp)
    {
        if (EnterBattleReduceHPRate > 0)
            maxHp = maxHp * new FFactor(EnterBattleReduceHPRate, 1000);
        maxHp = Math.Max(maxHp - Math.Max(0, EnterBattleReduceHP), 1);
    }

    /// <summary>Returns false, because a hero dies as soon as it has lost all HP.</summary>
    public override bool CanBeDeadHurt() => false;

    /// <summary>
    /// Kills the hero, or only resets it if isOnlyResetData is true. If ignoreDeadAni is true, AfterDeadState is called without waiting for the death
    /// animation, unless the hero is lying on the ground.
    /// </summary>
    public override void OnDeadExpand(bool ignoreDeadAni, bool isOnlyResetData)
    {
        if (!isOnlyResetData)
        {
            IsRebirthProtect = false;
            if (JobConfig?.deathSoundId is { } sound)
                PlaySound(m_DeadSoundKey, sound.id, sound.startTime);
        }
        EnterBattleReduceHPRate = EnterBattleReduceHP = 0;
        base.OnDeadExpand(ignoreDeadAni, isOnlyResetData);
        if (!isOnlyResetData)
            ExitBattlePortal();
        ResetSlotsOnDeath();
        AngryControl.UpdateEffect();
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

    /// <summary>Revives the hero, or only resets the hero's state if isOnlyResetData is true.</summary>
    public void OnRebirth(bool isOnlyResetData)
    {
        if (m_PlayerData == null)
            return;
        if (!isOnlyResetData)
        {
            if (JobConfig?.rebirthSoundId is { } sound)
                PlaySound(m_RebirthSoundKey, sound.id, sound.startTime);
            BTimerManager.Instance.Destroy(BaseBattle.ReviveOfferTimerName);
        }
        Spawn(isOnlyResetData ? SpawnReason.Reset : SpawnReason.Rebirth);
    }

    protected override void BuildAttributesAndSkills(SpawnReason spawnReason)
    {
        var player = m_PlayerData!;
        bool isBirth = spawnReason == SpawnReason.Birth;
        if (!isBirth)
        {
            BattleUnitData.ResetAttr(this, BattleUnitData.GetHeroAttrId(player), player.RoleLevel);
            RevertSkillChanges();
        }
        ResetData(player, isBirth, !isBirth);
        CheckWeapon(player);
        if (isBirth)
            AddBonusEffectsAndPassiveSkills(player);
    }

    /// <summary>Applies the bonus effects of equipment, affixes and similar sources. Despite the name, the effects are not chosen at random.</summary>
    protected override void ApplyRandEffects(SpawnReason spawnReason)
    {
        if (BattleManager.Instance.IsCindralLevel())
        {
            // Do not start the battle scripts yet, because CindralLevelResetAttr would overwrite their attribute changes.
            RandEffectControl.ApplyRandEffects(BonusEffectKinds.AttributesAndSkills);
            CindralLevelResetAttr(m_PlayerData!);
            RandEffectControl.ApplyRandEffects(BonusEffectKinds.Scripts);
        }
        else
        {
            RandEffectControl.ApplyRandEffects(BonusEffectKinds.All);
        }
        AngryControl.OnAttributesRebuilt();
    }

    protected override void OnSpawned(SpawnReason spawnReason)
    {
        var player = m_PlayerData!;
        if (spawnReason == SpawnReason.Birth)
        {
            ApplySkillLevelChanges();
            AddGuildAndPlayerBuffs(player);
            InitHudElements(player);
            if (BattleMain.Instance.GetLevelType() != BATTLE_LEVEL_TYPE.TavrenPvp)
                InitPlayerControl();
            InitItem(player);
            StartQteChecks();
            CreateCompanions(player);
            SetMaxHpChangeEnable(true);
            InitHurtBoxes();
            ApplyLevelBuffs();
            return;
        }

        SetMaxHpChangeEnable(true);
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnRebirthFinish, (int)CurScene.GetSceneType());
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnRandEffectsApplyFinish);
        if (spawnReason == SpawnReason.Rebirth)
            ShowHeroAndNotifyRevival();
        ApplySkillLevelChanges();
        ResetSkills(false);
        StartQteChecks();
        InitSkillJoystick();
        if (spawnReason == SpawnReason.Rebirth)
            StartRevivalProtection();
        AddGuildAndPlayerBuffs(player);
        ApplyLevelBuffs();
        if (GetSceneTag() != LayerSceneTag.Layer0)
            CurScene.ApplyHeroToSceneLayer(this, GetSceneTag(), false);
        if (AIToggle)
            SetAiEnable(true);
    }

    /// <summary>Resets the hero and returns it to its start position. In solo training, the hero keeps its position.</summary>
    public void ResetAllData()
    {
        ResetToSpawnState();
        if (!BattleManager.Instance.IsSelfTrain() && m_PlayerData is { } player)
        {
            CurScene.PlaceAtReachablePosition(this, new FVector3(player.BornPosition));
            SetRotation(new FVector3(0f, player.BornDirection, 0f), true);
        }
        RecoverToBirthHeight(true);
        EndFloatState();
    }

    /// <summary>
    /// Resets the hero, except for its HP, before a move to another scene layer. Does nothing if the hero is dead, because a reset would revive it.
    /// </summary>
    public void TransferSceneLayerRefresh()
    {
        if (IsDead())
            return;
        int hp = Attr.HP;
        ResetToSpawnState();
        if (hp != Attr.HP)
            Attr.AdjustHp(hp, 0);
    }

    private void ResetToSpawnState()
    {
        OnDeadExpand(true, true);
        OnRebirth(true);
    }

    private void ShowHeroAndNotifyRevival()
    {
        Show(true);
        AngryControl.UpdateEffect();
        BattleMain.Instance.Battle?.PlayerRebirth(this);
        BattleView.Effects.SpawnEffect(EntityIndex, "EF_Commom_Rebron01", Avatar.m_RootTransform?.WorldPosition ?? Vec3.Zero, false);
    }

    /// <summary>Makes the hero invulnerable for a short time and summons a temporary monster that protects it.</summary>
    private void StartRevivalProtection()
    {
        IsRebirthProtect = true;
        TimerController.AddTimer(RevivalProtectionTimerName, Global.rebirthNoHurtTime, _ => IsRebirthProtect = false);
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
            caster.SetLifeTime(RevivalSummonLifetimeMs);
        }
        AddSelfBuff(Global.rebirthBuffId);
    }
}
