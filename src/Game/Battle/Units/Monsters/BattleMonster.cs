using System.Globalization;
using System.Text;

namespace Frameward.Game.Battle.Units.Monsters;

/// <summary>Every fighter that is no player's hero: monsters of a level, bosses, summoned monsters and invisible helpers.</summary>
public sealed partial class BattleMonster : BattleActor
{
    /// <summary>Logic frame in which a skill summoned the monster, else -1.</summary>
    public int createFrame = -1;

    // What the AI's last question for a usable skill looked at; every checksum record resets them.
    public int aiCheckFreeSkillId = -1;
    public int aiCheckCanFreeSkill = -1;
    public bool isCallCondition_IsCanUseSkill;

    /// <summary>Each step's way and rest of every push of the monster's life, for the checksum.</summary>
    public readonly List<FVector3> m_UpdateDistList = [];

    public readonly List<FFactor> m_LeftPushDis = [];

    private FFactor m_HurtRadius = FFactor.zero;

    /// <summary>Unlike other units, a monster always has attributes.</summary>
    public BattleAttribute Attr => UnitData.Attr!;

    public LevelMonsterData monsterData { get; private set; } = null!;
    public MONSTER_TYPE monsterType { get; private set; }
    public BattleHpStyle HpStyle { get; private set; }
    public int MonsterLevel { get; private set; }
    public int ShowLevel { get; private set; }

    /// <summary>The monster does not count when the scene asks whether all monsters are gone.</summary>
    public bool IsIgnoreMonsterClean { get; private set; }

    /// <summary>Null in PvP battles.</summary>
    public ChaosControl? ChaosControl { get; private set; }

    public override ulong GetUid() => monsterData.uid;
    public override int GetLevel() => MonsterLevel;
    public override FFactor GetHurtRadius() => m_HurtRadius;
    public bool IsIgnoreMonsterClear() => IsIgnoreMonsterClean;

    public void Create(LevelMonsterData data, BattleUnit? master)
    {
        OnCreate();
        monsterData = data;
        var config = data.config;
        Type = ENTITY_TYPE.Monster;
        Camp = master?.Camp ?? (UNIT_CAMP)config.camp;
        SetSceneTransferDispose(!config.isAcrossScene);

        int level = config.lv;
        UnitData = BattleUnitData.GetMonsterAttribute(this, data, ref level);
        MonsterLevel = level;
        ShowLevel = data.ShowLevel == 0 ? level : data.ShowLevel;
        monsterType = (MONSTER_TYPE)config.type;
        m_HurtRadius = new FFactor(config.hurtRadius * 1000);
        IsIgnoreMonsterClean = data.IsIgnoreMonsterClean || monsterType == MONSTER_TYPE.Invisible;
        HpStyle = (BattleHpStyle)config.hpStyle;
        Avatar.Create(config, CurScene.MonsterNode!);
        BattleHelper.RefreshWeapon(this, DataManager.GetContainer<EquipsConfig>().GetData(config.weaponLocator), 0, 0);
        AIEnable = false;

        SetScale(new FVector3(config.scale, config.scale, config.scale));
        foreach (int ability in config.limitAbilitiys ?? [])
            StateController.SetDisableAbility((UNIT_ABILITY_TYPE)ability, true);
        if (master != null)
            SetMasterId(master.EntityIndex, master.Type);
        if (!ClientPlayer.IsPvp)
            ChaosControl = new ChaosControl(this);
        OnCreateFinished();
    }

    public override void OnCreateFinished()
    {
        InitProtectCheck();
        base.OnCreateFinished();
        m_StateStart = true;
        bool showsBirth = monsterType is not (MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible) && !string.IsNullOrEmpty(monsterData.config.birthAnim);
        StartStateId = showsBirth ? ACTION_STATE.Birth : ACTION_STATE.Idle;
        ActionStateController.Start(StartStateId);
        if (!showsBirth)
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnBirthFinish);
        Attr.ResetHpAndMp();
        SetMaxHpChangeEnable(true);
    }

    public override bool UpdateLogic(int delta)
    {
        if (!base.UpdateLogic(delta))
            return false;
        if (AIEnable)
            Agent?.UpdateLogic(delta);
        ChaosControl?.UpdateLogic(delta);
        return true;
    }

    public BattleActorSyncCheckData GetSyncData()
    {
        var data = CreateSyncData();
        data.name = monsterData.config.name ?? "";
        data.cId = monsterData.config.id;
        data.fs = TakeFreeSkills();
        data.hdis = Joined(m_UpdateDistList);
        data.lpd = Joined(m_LeftPushDis);
        if (HasMaster())
            data.scs = CasterSkillId;
        if (monsterType == MONSTER_TYPE.Invisible)
        {
            data.ics = aiCheckFreeSkillId;
            data.cfis = aiCheckCanFreeSkill;
            data.isAiF = isCallCondition_IsCanUseSkill;
            data.isAiEnable = AIEnable ? 1 : 0;
            data.cf = createFrame;
        }
        aiCheckFreeSkillId = aiCheckCanFreeSkill = -1;
        isCallCondition_IsCanUseSkill = false;
        return data;
    }

    public override void Dispose()
    {
        base.Dispose();
        ChaosControl?.Dispose();
    }

    private static string Joined<T>(List<T> values) where T : struct
    {
        var text = new StringBuilder();
        foreach (var value in values)
            text.Append(CultureInfo.InvariantCulture, $";{value}");
        return text.ToString();
    }
}
