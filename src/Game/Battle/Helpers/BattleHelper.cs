using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Helpers;

/// <summary>Static helpers for battle code and scripts, split by topic into several files.</summary>
public static partial class BattleHelper
{
    /// <summary>Increments an id counter. Skips 0, because it is not a valid id.</summary>
    public static void GenerateGameHash(ref int counter) => counter = counter == -1 ? 1 : unchecked(counter + 1);

    /// <summary>Returns a new id from the general id counter. Entities, buffs and skills have their own counters.</summary>
    public static int GenBundleHash()
    {
        GenerateGameHash(ref BattleHashDefine.CommonHash);
        return BattleHashDefine.CommonHash;
    }

    public static BATTLE_TYPE GetBattleType() => ClientPlayer.BattleType;

    /// <summary>Returns whether config tables can be loaded from the database. Some tables may still be loaded from JSON files.</summary>
    public static bool GetConfigLoadType() => DataManager.IsUseDbLoad;

    /// <summary>Does nothing. Kept because scripts may still call it.</summary>
    public static void SetLoadWithDB(bool isLoadFormDB)
    {
    }

    /// <summary>Returns the base id of a skill (without the level), or the given id if the skill is unknown.</summary>
    public static int GetBaseSkillId(int skillId) => DataManager.GetContainer<SkillsConfig>().GetData(skillId)?.initialId ?? skillId;

    public static uint GetCurFrame() => FrameSyncMgr.Instance.GetCurRunFrame;

    public static bool CantUseMedicineInBattle() => IsCurrentLevelTypeIn(DataManager.GetContainer<BattleGlobalsConfig>().Global.cantUseMedicineInBattles);
    public static bool CantUseRebornCoinInBattle() => IsCurrentLevelTypeIn(DataManager.GetContainer<BattleGlobalsConfig>().Global.cantUseRebornCoinInBattles);

    /// <summary>Returns whether units in the given scene layers can interact. Layer 0 interacts with all layers.</summary>
    public static bool IsInSameLayer(LayerSceneTag a, LayerSceneTag b) => a == LayerSceneTag.Layer0 || b == LayerSceneTag.Layer0 || a == b;

    /// <summary>Returns whether any of the buffs has one of the given types.</summary>
    public static bool IsContainBuffType(int[]? buffIds, List<int>? buffTypes)
    {
        if (buffTypes == null)
            return false;
        foreach (int buffId in buffIds ?? [])
            if (DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0) is { } buff && buffTypes.Contains(buff.buffType))
                return true;
        return false;
    }

    /// <summary>Returns the appearance config for a hero who wears a complete cosmetic set, or null if there is none for the hero's sex.</summary>
    public static FashionShapeTypeConfig? GetFashionShapeConfig(int suitId, FashionSuitConfig? suit, Sex sex) =>
        suit == null ? null : DataManager.GetContainer<FashionShapeTypesConfig>().GetData(suitId, (int)sex);

    public static int GetArrayIndex(int[]? array, int key) => array == null ? -1 : Array.IndexOf(array, key);

    /// <summary>Returns whether the unit is a monster that takes more damage because its chaos gauge is full. Unrelated to the chaos buff.</summary>
    public static bool IsMonsterIsChaos(BattleUnit? unit) => unit is BattleMonster { ChaosControl: { } chaos } && chaos.IsChaos();

    /// <summary>
    /// Returns whether a bonus from an item is active in the given type of level. If <c>situtaion</c> is empty, the bonus is active in all levels.
    /// </summary>
    public static bool IsMysteryEnable(int[]? situtaion, BATTLE_LEVEL_TYPE levelType)
    {
        if (situtaion is not { Length: > 0 })
            return true;
        foreach (int situation in situtaion)
        {
            bool isMatch = situation switch
            {
                0 => levelType == BATTLE_LEVEL_TYPE.Sumeru && !ClientPlayer.IsLiZhan,
                1 => levelType == BATTLE_LEVEL_TYPE.Sumeru && ClientPlayer.IsLiZhan,
                2 => levelType == BATTLE_LEVEL_TYPE.LzYiJie,
                3 => levelType == BATTLE_LEVEL_TYPE.LzUpdate,
                4 => levelType is BATTLE_LEVEL_TYPE.INSTANCE_88 or BATTLE_LEVEL_TYPE.INSTANCE_89,
                _ => false,
            };
            if (isMatch)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Returns whether the local player sees the screen effects of a unit. Returns false for other players' heroes, and for summons that do not belong to the
    /// local player's hero.
    /// </summary>
    public static bool CheckSelfPlayerEffectEnable(BattleUnit unit)
    {
        if (unit is BattleHero && !unit.IsMainActor())
            return false;
        return !unit.HasMaster() || unit.GetMaster() is BattleUnit master && master.IsMainActor();
    }

    /// <summary>Returns a copy of a config record, which can be changed without affecting the config table.</summary>
    public static T DeepClone<T>(T record) => MsgDeserialize<T>(MsgSerialize(record));

    /// <summary>Returns the fields to the object pool. Does not clear the list.</summary>
    public static void FreeObjectPool(List<PropertyField>? fields)
    {
        foreach (var field in fields ?? [])
            ObjectPool<PropertyField>.Free(field);
    }

    public static void FreeObjectPool(Dictionary<CompositeKey, PropertyField>? fields)
    {
        if (fields == null)
            return;
        // The iteration order of a dictionary is not guaranteed, but the objects can be returned to the pool in any order.
        foreach (var (_, field) in fields)
            ObjectPool<PropertyField>.Free(field);
    }

    private static bool IsCurrentLevelTypeIn(int[]? levelTypes) =>
        levelTypes != null && Array.IndexOf(levelTypes, (int)BattleMain.Instance.GetLevelType()) >= 0;
}
