using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.States;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units.Monsters;

// Death and revival of a monster. A revived monster keeps permanent changes to its attributes and skills.
public partial class BattleMonster
{
    private const string CorpseRemovalTimerName = "DeadRemove";

    /// <summary>
    /// Returns whether the monster can temporarily survive at 0 HP, so that it can still be hit. This is only possible while the monster is in the air, grabbed
    /// or lying on the ground.
    /// </summary>
    public override bool CanBeDeadHurt() => monsterType != MONSTER_TYPE.Boss && Config.modelsCorpses != 1 && base.CanBeDeadHurt();

    public override void OnPreDead()
    {
        base.OnPreDead();
        ReportKillToServerIfRequired();
        PlayDeadAudio();
    }

    /// <summary>Kills the monster. ignoreDeadAni does not skip the death animation, but allows AfterDeadState to be called before it ends.</summary>
    public override void OnDead(bool ignoreDeadAni)
    {
        // Without a death animation, base.OnDead already resets this flag if IsLoop is true.
        monsterData.DeathTag();
        base.OnDead(ignoreDeadAni);
        ClearIdAvatarChangeTimer();
        ShowEffect(Config.deadEffect);
    }

    /// <summary>Does nothing, because a monster's drops are created by its death state.</summary>
    public override void CheckDropData()
    {
    }

    /// <summary>Called after the monster has died. If the monster was the last boss, also kills all other enemies in the room, except in training.</summary>
    public override void AfterDeadState()
    {
        base.AfterDeadState();
        monsterData.WaveCleanTag();
        if (monsterData.IsLoop)
            monsterData.ResetUid(UnitData.uid);

        bool isBoss = monsterType == MONSTER_TYPE.Boss, wasLastBoss = isBoss && CurScene.IsAllBossDead();
        if (wasLastBoss && ClientPlayer.BattleType != BATTLE_TYPE.Train)
            CurScene.AllMonsterDead();
        HideBossInfoAndPlayDeathEffect(wasLastBoss);
        if (isBoss && ClientPlayer.BattleType != BATTLE_TYPE.Train)
            return;
        if (Config.deadRemoveTime == 0)
            ReadyRemove();
        else if (Config.deadRemoveTime > 0)
            TimerController.AddTimer(CorpseRemovalTimerName, Config.deadRemoveTime, _ => ReadyRemove());
    }

    protected override void OnSpawned(SpawnReason spawnReason)
    {
        if (spawnReason == SpawnReason.Birth)
        {
            EnterInitialState();
            ReadAffixNames();
            UpdateNameHud(); // before the buffs, because their scripts can change the name
            ApplyBornBuff();
            ApplyExtraBornBuff();
            ApplyWords();
            SetHpHud();
            ResetHudHeight();
            InitLockHp();
        }
        else
        {
            TimerController.Destroy(CorpseRemovalTimerName);
            InitLockHp();
            ApplyWords();
            ApplyBornBuff();
            ApplyExtraBornBuff();
            SetPermanentAppearance(_permanentAppearance);
            CreateWeapon();
        }
        ApplyLevelBuffs();
        Attr.ResetHpAndMp();
        if (spawnReason == SpawnReason.Birth)
            OnFirstSpawned();
        else // the HP is already full, so this only updates the displays
            Attr.ChangeHp(Attr.HP, 0, new HPChangeInfo(HP_CHANGE_TYPE.Mechanism, 0, DAMAGE_TYPE.None), false, true, false);
        SetMaxHpChangeEnable(true);
    }

    private void EnterInitialState()
    {
        m_StateStart = true;
        bool hasBirthAnimation = monsterType is not (MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible) && !string.IsNullOrEmpty(Config.birthAnim);
        StartStateId = hasBirthAnimation ? ACTION_STATE.Birth : ACTION_STATE.Idle;
        if (hasBirthAnimation)
            PlaySpawnCameraAnimationAndSound();
        ActionStateController.Start(StartStateId);
        if (!hasBirthAnimation)
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnBirthFinish);
    }

    /// <summary>Called only on the first spawn, not when the monster is reset or revived.</summary>
    private void OnFirstSpawned()
    {
        if (monsterType == MONSTER_TYPE.Boss || BattleHelper.GetArrayIndex(Config.reportHps, ClientPlayer.LevelConfigId) >= 0)
            BattleMain.Instance.BattleLevel?.CheckNeedUpBossHp();
        if (Config.birthDesc is { } tip)
            GameLuaBridge.ShowMonsterDescTip(tip.type, tip.desc, tip.time);
        InitCountermeasuresBox(Config.counterBoxOffsets, Config.counterBoxSizes);
    }

    /// <summary>Sets the monster's minimum HP if the config defines one.</summary>
    private void InitLockHp()
    {
        if (Config.hpLock != 0)
            SetCanLockHp(true, Config.hpLock);
    }
}
