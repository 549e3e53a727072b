using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units;

/// <summary>Configuration and attributes of a unit.</summary>
public sealed class BattleUnitData(BattleUnit owner)
{
    public ulong uid;
    public int JobId;
    /// <summary>Unused. The id of the unit's attribute configuration.</summary>
    public int AttrId;
    /// <summary>Unused. The attribute type from the configuration of the hero's job.</summary>
    public int JobAttrType;

    /// <summary>Number of HP bars that are displayed for a boss. A level can override the value in the monster's configuration.</summary>
    public int hpNum;

    /// <summary>Gravity multiplier, 1 by default. After a hit has launched the unit, the multiplier applies only while the unit rises.</summary>
    public FFactor Weight = FFactor.one;

    /// <summary>Unused.</summary>
    public FFactor BackupWeight;
    /// <summary>Unused. The unit's team is stored in BattleUnit.Camp.</summary>
    public UNIT_CAMP Camp;
    /// <summary>Unused. The unit's radius is returned by BattleUnit.GetHurtRadius.</summary>
    public FFactor Radius = FFactor.half;

    /// <summary>Attributes of the unit. Null for pets, and for summons without configured attributes.</summary>
    public BattleAttribute? Attr;

    // Configuration of the hero, monster, summon or pet. Only the fields for the unit's own type are set.
    public JobConfig? JobConfigData;
    public MonsterConfig? MonsterData;
    public SummonConfig? summonData;
    public PetConfig? PetConfig;
    /// <summary>Unused. The pet's data is stored in BattlePet.BattlePetInfo.</summary>
    public BattlePetInfo? PetInfo;

    /// <summary>The critical hit multipliers that scripts have added. They have no effect, because GetCirtMultiple is never called.</summary>
    public readonly List<BattleCritData> critData = [];

    /// <summary>A copy of the skill ids in the player's data, by slot. Changing it does not change the hero's skills.</summary>
    public readonly OrderedMap<int, List<int>> skillIds = new();

    public BattleUnit Owner { get; } = owner;

    public static int GetHeroAttrId(PlayerData player) =>
        player.IsRobot ? player.RobotUnitAttrId : JobsConfig.GetJobAttrId(player.jobConfig, BattleMain.Instance.GetLevelType());

    /// <summary>Creates the unit data for a hero. If isGetCindral is true, uses the attributes of the player's soul partner.</summary>
    public static BattleUnitData GetHeroAttribute(BattleUnit unit, PlayerData player, BattleUnit? owner, bool isGetCindral)
    {
        var job = player.jobConfig!;
        var data = new BattleUnitData(unit)
        {
            uid = player.Uid,
            JobId = job.id,
            JobConfigData = job,
            JobAttrType = job.jobType,
            Weight = new FFactor(job.weight, 1000),
        };
        int attrId = isGetCindral && player.MainActorPartnerInfo is { } partner
            ? DataManager.GetContainer<RoleLinkagesConfig>().GetRoleUnitAttrIdByIdAndJobId(partner.PartnerId, job.id)
            : GetHeroAttrId(player);
        data.SetAttributes(attrId, player.RoleLevel);
        data.Attr!.ResetHpAndMp();
        data.ReadComboSkillIds(player.ComboSkills);
        return data;
    }

    /// <summary>Creates the data for a monster. The current battle's settings can override its attributes and level.</summary>
    public static BattleUnitData GetMonsterAttribute(BattleUnit unit, LevelMonsterData record, ref int level)
    {
        var monster = record.config;
        var data = new BattleUnitData(unit)
        {
            uid = record.uid,
            MonsterData = monster,
            hpNum = monster.hpNum,
            Weight = new FFactor(monster.weight, 1000),
        };
        int attrId = monster.attrId;
        if (record.ServerAttrId != 0 && DataManager.GetContainer<UnitAttrsConfig>().GetData(record.ServerAttrId) != null)
        {
            attrId = record.ServerAttrId;
        }
        else
        {
            if (record.ServerAttrId != 0)
                GameLog.LogErrorFormat("No Server Attr, UnitAttrsConfig id => {0}, set monsterConfig AttrId", record.ServerAttrId);
            if (FindOverridesForBattleLevel(monster) is { } levelAttributes)
            {
                if (MonsterUnitAttrsConfig.GetAttrId(levelAttributes) is not 0 and var levelAttrId)
                    attrId = levelAttrId;
                if (levelAttributes.level > 0)
                    level = levelAttributes.level;
                if (levelAttributes.hpNum > 0)
                    data.hpNum = levelAttributes.hpNum;
            }
        }
        data.SetAttributes(attrId, level);
        return data;
    }

    public static BattleUnitData GetSummonAttribute(BattleUnit unit, SummonConfig summon)
    {
        var data = new BattleUnitData(unit) { summonData = summon };
        if (summon.attrId != 0)
            data.SetAttributes(summon.attrId, 0);
        return data;
    }

    public static BattleUnitData GetPetData(BattleUnit unit, BattlePetInfo info) => new(unit)
    {
        uid = info.uid,
        PetConfig = DataManager.GetContainer<PetsConfig>().GetData(info.configId),
        PetInfo = info,
    };

    public static void ResetAttr(BattleUnit unit, int attrId, int level)
    {
        if (DataManager.GetContainer<UnitAttrsConfig>().GetData(attrId) is not { } config)
            return;
        unit.UnitData.AttrId = attrId;
        unit.UnitData.Attr?.ResetAttr(config, level);
    }

    public void AddCritProbability(BattleCritData data)
    {
        if (!critData.Contains(data))
            critData.Add(data);
    }

    public void RemoveCritProbability(BattleCritData data) => critData.Remove(data);

    /// <summary>Unused. Returns a critical hit multiplier, chosen by weighted random selection, or null for no multiplier.</summary>
    /// <param name="rate">The weight of the "no multiplier" result.</param>
    public BattleCritData? GetCirtMultiple(int rate)
    {
        if (critData.Count == 0)
            return null;

        int remainingWeight = rate;
        foreach (var entry in critData)
            remainingWeight += entry.probability;
        int randomValue = BattleRandom.Random(remainingWeight);
        for (int i = critData.Count - 1; i >= 0; i--)
        {
            remainingWeight -= critData[i].probability;
            if (remainingWeight < randomValue)
                return critData[i];
        }
        return null;
    }

    private static MonsterUnitAttrConfig? FindOverridesForBattleLevel(MonsterConfig monster) =>
        monster.unitAttrsId != 0 && BattleMain.Instance.GetLevelConfig() is { } battleLevel
            ? DataManager.GetContainer<MonsterUnitAttrsConfig>().GetUnitAttrIdWithLevelInfo(monster.unitAttrsId, battleLevel.id, battleLevel.difficulty)
            : null;

    private void ReadComboSkillIds(List<ComboSkillData>? combos)
    {
        foreach (var combo in combos ?? [])
        {
            if (combo.Skills == null)
                continue;
            if (skillIds.ContainsKey(combo.SoltId))
                GameLog.LogErrorFormat("ComboSkillData slot id repeated! slotId:{0}", combo.SoltId);
            else
                skillIds.Add(combo.SoltId, combo.Skills.ConvertAll(skill => skill.ConfigId));
        }
    }

    private void SetAttributes(int attrId, int level)
    {
        AttrId = attrId;
        var config = DataManager.GetContainer<UnitAttrsConfig>().GetData(attrId);
        if (config == null)
            GameLog.LogErrorFormat("No Attr, UnitAttrsConfig id => {0}", attrId);
        Attr = new BattleAttribute(Owner, config, level);
    }
}
