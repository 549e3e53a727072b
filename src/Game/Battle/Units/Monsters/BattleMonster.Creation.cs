using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Monsters;

// Creates the monster, including the buffs and affixes added by the level.
public partial class BattleMonster
{
    /// <summary>
    /// Initializes the monster. Outside PvP, it also gets a chaos gauge, which fills when heroes hit the monster. When the gauge is full, the monster
    /// temporarily takes more damage.
    /// </summary>
    /// <param name="prepare">Called before the monster gets its buffs and their scripts start.</param>
    public void Create(LevelMonsterData data, BattleUnit? master, FVector3 position, FVector3 rotation, Action<BattleMonster>? prepare)
    {
        OnCreate();
        monsterData = data;
        Type = ENTITY_TYPE.Monster;
        Camp = master?.Camp ?? (UNIT_CAMP)Config.camp;
        SetSceneTransferDispose(!Config.isAcrossScene);

        int level = Config.lv;
        UnitData = BattleUnitData.GetMonsterAttribute(this, data, ref level);
        MonsterLevel = level;
        ShowLevel = data.ShowLevel == 0 ? level : data.ShowLevel;
        monsterType = (MONSTER_TYPE)Config.type;
        m_HurtRadius = new FFactor(Config.hurtRadius * 1000);
        IsIgnoreMonsterClean = data.IsIgnoreMonsterClean || monsterType == MONSTER_TYPE.Invisible;
        HpStyle = (BattleHpStyle)Config.hpStyle;
        CreateAvatar();

        ApplyLevelAttrFactor();
        InitSkill();
        SetScale(new FVector3(Config.scale, Config.scale, Config.scale));
        ApplyAbilities();
        if (master != null)
            SetMasterId(master.EntityIndex, master.Type);
        var tag = CurScene.GetMonsterSceneTag(data.m_BornBuffArray);
        BattleUnitSceneTagData.tag = tag == LayerSceneTag.Layer0 && master != null ? master.GetSceneTag() : tag;
        if (!ClientPlayer.IsPvp)
            ChaosControl = new ChaosControl(this);
        // Place the monster before it gets its buffs, because their scripts can read its position.
        CurScene.PlaceAtFreePosition(this, position, monsterType == MONSTER_TYPE.Invisible ? null : master?.GetPosition());
        SetRotation(rotation, true);
        prepare?.Invoke(this);
        OnCreateFinished();
    }

    /// <summary>
    /// Initializes the monster's protection against juggling, repeated knockdowns and long hit stun. Monsters have no such protection in PvP battles.
    /// </summary>
    public override void InitProtectCheck()
    {
        ProtectType = ClientPlayer.IsPvp ? ProtectType.None : ProtectType.Pve;
        if (ProtectType == ProtectType.None)
            return;
        ReadProtectionConfigs(Config.lyingProtect, Config.upProtect, Config.hardProtect, Config.standProtect, Config.hpProtects);
        if (Config.stateProtect != 0)
            StateProtectValue = new FFactor(Config.stateProtect);
    }

    /// <summary>Sets the box in which the monster detects attacks that it can counter.</summary>
    public override void InitCountermeasuresBox(int[]? offset, int[]? bSize)
    {
        if (offset is [var x, var y, var z] && bSize is [var width, var height, var depth])
            m_CounterBox = new FBox3(new FVector3(x, y, z), new FVector3(width, height, depth));
    }

    /// <summary>Applies the buffs that the server has set for monsters. If there are special buffs for bosses, a boss gets only those.</summary>
    public override void ApplyLevelBuffs()
    {
        if (BattleMain.Instance.BattleLevel is not { } level)
            return;
        bool isBoss = monsterType == MONSTER_TYPE.Boss, isElite = monsterType == MONSTER_TYPE.Elite;
        if (isBoss && level.ServerBossBuffList.Count > 0)
        {
            AddSelfBuffs(level.ServerBossBuffList);
            return;
        }
        if (!IsEnemy(CurScene.FirstPlayerCamp))
            return;

        if (isElite)
            AddSelfBuffs(level.ServerEliteMonsterBuffList);
        AddSelfBuffs(level.ServerAllMonsterBuffList);
        if (isBoss || isElite)
            ApplyServerBuffs(isBoss ? level.UniServerBossBuffList : level.UniServerEliteMonsterBuffList);
        ApplyServerBuffs(level.UniServerAllMonsterBuffList);
    }

    /// <summary>Applies the attribute bonuses that the server has set for all monsters.</summary>
    private void ApplyLevelAttrFactor()
    {
        if (BattleMain.Instance.LevelData is not { } level)
            return;
        AddRate(BATTLE_HIGH_ATTR.PhyAtk, level.MonsterAtkFactor);
        AddRate(BATTLE_HIGH_ATTR.MagicAtk, level.MonsterAtkFactor);
        AddRate(BATTLE_HIGH_ATTR.MaxHp, level.MonsterHpFactor);
        AddRate(BATTLE_HIGH_ATTR.MagicDef, level.MonsterDefFactor);
        AddRate(BATTLE_HIGH_ATTR.PhyDef, level.MonsterDefFactor);
        AddFixedValue(BATTLE_HIGH_ATTR.PhyDamageReductionRate, level.MonsterPhyDamageReduce);
        AddFixedValue(BATTLE_HIGH_ATTR.MagicDamageReductionRate, level.MonsterMagicDamageReduce);
        Attr.OverlayFix(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.HpRateInt, new FFactor(level.monsterHpCoefFactor));
        AddFixedValue(BATTLE_HIGH_ATTR.AtkDefInt, level.monsterGqFactor);
        AddFixedValue(BATTLE_HIGH_ATTR.DamageDefRate, level.MonsterZmFactor);
        AddFixedValue(BATTLE_HIGH_ATTR.ResilienceInt, level.MonsterTenacityFactor);

        void AddRate(BATTLE_HIGH_ATTR attribute, int thousandths) => Attr.OverlayRate(BATTLE_ATTR_TYPE.HighAttr, (int)attribute, new FFactor(thousandths));
        void AddFixedValue(BATTLE_HIGH_ATTR attribute, int thousandths) => Attr.OverlayFix(BATTLE_ATTR_TYPE.HighAttr, (int)attribute, new FFactor(thousandths));
    }

    private void ApplyAbilities()
    {
        foreach (int ability in Config.limitAbilitiys ?? [])
            StateController.SetDisableAbility((UNIT_ABILITY_TYPE)ability, true);
    }

    /// <summary>Applies the buffs from the monster's configuration. Called after each spawn and each revival.</summary>
    private void ApplyBornBuff() => AddSelfBuffs(Config.bornBuffs ?? []);
    /// <summary>
    /// Applies the buffs that were assigned to this individual monster, for example by the server or a summoning skill. Called after each spawn and each
    /// revival.
    /// </summary>
    private void ApplyExtraBornBuff() => AddSelfBuffs(monsterData.m_BornBuffArray ?? []);

    /// <summary>Applies the monster's affixes, which are buffs assigned by the server.</summary>
    private void ApplyWords()
    {
        foreach (int buffId in monsterData.m_WordsBuff ?? [])
            if (DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0) != null)
                AddSelfBuff(buffId);
    }

    /// <summary>Reads the names of the monster's affixes, which are shown above the monster.</summary>
    private void ReadAffixNames()
    {
        foreach (int buffId in monsterData.m_WordsBuff ?? [])
            if (DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0) is { } buff)
                AddAffixName(buff);
        ApplyNamePrefixAndEffect();
    }

    private void AddSelfBuffs(IEnumerable<int> buffIds)
    {
        foreach (int buffId in buffIds)
            AddSelfBuff(buffId);
    }

    private void ApplyServerBuffs(List<(long uid, int buffId, int count)> buffs)
    {
        foreach (var (uid, buffId, count) in buffs)
            BuffController.ApplyUniBuffInfo(uid, buffId, count);
    }
}
