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

/// <summary>What many rooms of the battle ask for, one file a theme.</summary>
public static partial class BattleHelper
{
    /// <summary>Moves an identifier counter on by one; 0 is never issued.</summary>
    public static void GenerateGameHash(ref int counter) => counter = counter == -1 ? 1 : unchecked(counter + 1);

    /// <summary>A new number of the battle's common counter.</summary>
    public static int GenBundleHash()
    {
        GenerateGameHash(ref BattleHashDefine.CommonHash);
        return BattleHashDefine.CommonHash;
    }

    public static BATTLE_TYPE GetBattleType() => ClientPlayer.BattleType;

    /// <summary>Whether the configuration comes from the database.</summary>
    public static bool GetConfigLoadType() => DataManager.IsUseDbLoad;

    /// <summary>Does nothing: where the configuration comes from is decided when it loads.</summary>
    public static void SetLoadWithDB(bool isLoadFormDB)
    {
    }

    /// <summary>The skill whose levels the given one belongs to.</summary>
    public static int GetBaseSkillId(int skillId) => DataManager.GetContainer<SkillsConfig>().GetData(skillId)?.initialId ?? skillId;

    public static uint GetCurFrame() => FrameSyncMgr.Instance.GetCurRunFrame;

    public static bool CantUseMedicineInBattle() => IsLevelTypeIn(DataManager.GetContainer<BattleGlobalsConfig>().Global.cantUseMedicineInBattles);
    public static bool CantUseRebornCoinInBattle() => IsLevelTypeIn(DataManager.GetContainer<BattleGlobalsConfig>().Global.cantUseRebornCoinInBattles);

    /// <summary>Whether units of these scene layers meet; layer 0 is everywhere.</summary>
    public static bool IsInSameLayer(LayerSceneTag a, LayerSceneTag b) => a == LayerSceneTag.Layer0 || b == LayerSceneTag.Layer0 || a == b;

    /// <summary>Whether one of the buffs is of one of the types.</summary>
    public static bool IsContainBuffType(int[]? buffIds, List<int>? buffTypes)
    {
        if (buffTypes == null)
            return false;
        foreach (int buffId in buffIds ?? [])
            if (DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0) is { } buff && buffTypes.Contains(buff.buffType))
                return true;
        return false;
    }

    /// <summary>The shape that a complete suit gives a hero of that sex in battle; null for none.</summary>
    public static FashionShapeTypeConfig? GetFashionShapeConfig(int suitId, FashionSuitConfig? suit, Sex sex) =>
        suit == null ? null : DataManager.GetContainer<FashionShapeTypesConfig>().GetData(suitId, (int)sex);

    public static int GetArrayIndex(int[]? array, int key) => array == null ? -1 : Array.IndexOf(array, key);

    public static bool IsMonsterIsChaos(BattleUnit? unit) => unit is BattleMonster { ChaosControl: { } chaos } && chaos.IsChaos();

    /// <summary>Whether mystery attributes that are bound to these situations work in a level of that type; without any they always do.</summary>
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

    /// <summary>Whether an effect is the own player's affair: not that of other heroes or of what belongs to them.</summary>
    public static bool CheckSelfPlayerEffectEnable(BattleUnit unit)
    {
        if (unit is BattleHero && !unit.IsMainActor())
            return false;
        return !unit.HasMaster() || unit.GetMaster() is BattleUnit master && master.IsMainActor();
    }

    /// <summary>A copy of a configuration record that can be changed without touching the table.</summary>
    public static T DeepClone<T>(T record) => MsgDeserialize<T>(MsgSerialize(record));

    /// <summary>Gives attribute fields back to their pool; the list stays as it is.</summary>
    public static void FreeObjectPool(List<PropertyField>? fields)
    {
        foreach (var field in fields ?? [])
            ObjectPool<PropertyField>.Free(field);
    }

    public static void FreeObjectPool(Dictionary<CompositeKey, PropertyField>? fields)
    {
        if (fields == null)
            return;
        // Pooled fields are all alike, so the order does not matter.
        foreach (var (_, field) in fields)
            ObjectPool<PropertyField>.Free(field);
    }

    private static bool IsLevelTypeIn(int[]? levelTypes) => levelTypes != null && Array.IndexOf(levelTypes, (int)BattleMain.Instance.GetLevelType()) >= 0;
}
