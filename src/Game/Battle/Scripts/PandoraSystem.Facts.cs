using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scripts;

// Functions that return information about units, heroes, equipment and the type of battle.
public static partial class PandoraSystem
{
    /// <summary>Returns whether the unit is a hero.</summary>
    public static bool IsHero(int entityId) => GetHero(entityId) != null;

    /// <summary>Returns whether the unit is a monster. This includes summoned monsters.</summary>
    public static bool IsMonster(int actorId) => GetMonster(actorId) != null;

    /// <summary>Returns whether the unit is a boss.</summary>
    public static bool IsBoss(int actorId) => GetMonsterType(actorId) == MONSTER_TYPE.Boss;

    /// <summary>
    /// Returns whether the unit is a monster. For a summoned unit, checks its root owner instead. Returns false if any owner in the chain no longer exists.
    /// </summary>
    public static bool UnitIsMonster(int unitId)
    {
        var unit = GetUnit(unitId);
        while (unit?.HasMaster() == true)
            unit = GetUnit(unit.MasterId);
        return unit?.Type == ENTITY_TYPE.Monster;
    }

    /// <summary>
    /// Returns the unit's <see cref="ENTITY_TYPE"/>, or -1 if the unit does not exist. Units created by <see cref="CreateSummon"/> have the type Hero.
    /// </summary>
    public static int GetUnitType(int unitId) => (int?)GetUnit(unitId)?.Type ?? -1;

    /// <summary>Returns the type of a monster, or None for other units.</summary>
    public static MONSTER_TYPE GetMonsterType(int unitId) => GetMonster(unitId)?.monsterType ?? MONSTER_TYPE.None;

    /// <summary>Returns the monster's id in MonstersConfig, or 0 for other units.</summary>
    public static int GetMonsterConfigIdByUnitId(int unitId) => GetMonster(unitId)?.monsterData.config.id ?? 0;

    /// <summary>Returns the <see cref="SUMERU_MONSTERGROUP_TYPE"/> of the monster's spawn point, or -1 if the unit was not created by a spawn point.</summary>
    public static int GetMonsterCreatePointType(int unitId) => (int?)GetMonster(unitId)?.monsterData.MonsterCreateType ?? -1;

    /// <summary>Returns the id of the unit's master, or 0 if it has none.</summary>
    public static int GetUnitMasterId(int unitId) => GetUnit(unitId)?.MasterId ?? 0;

    /// <summary>Returns the level of a hero or monster, or -1 for other units.</summary>
    public static int GetUnitLevel(int unitId) => GetHeroOrMonster(unitId)?.UnitData.Attr?.Level ?? -1;

    /// <summary>Returns whether two units belong to the same team. Also returns true if both ids are the same.</summary>
    public static bool IsUnitFriend(int unitId, int checkUnitId) => GetUnit(checkUnitId) is { } other && GetUnit(unitId)?.IsFriend(other) == true;

    /// <summary>Returns whether two units are enemies. Neutral units have no enemies.</summary>
    public static bool IsUnitEnemy(int unitId, int checkUnitId) => GetUnit(checkUnitId) is { } other && GetUnit(unitId)?.IsEnemy(other) == true;

    /// <summary>Returns whether the unit can be hit and is not in the Dead state.</summary>
    public static bool IsUnitCanBeAttack(int unitId) => GetUnit(unitId)?.StateController.CanBeHit() == true && !IsUnitInState(unitId, ACTION_STATE.Dead);

    /// <summary>Despite its name, returns true for all actors except monsters of the type Invisible. Ignores invisibility buffs.</summary>
    public static bool IsNotVisibleActor(int unitId) => GetActor(unitId) is { } actor && !IsInvisibleMonster(actor);

    /// <summary>Returns the current action state of a hero or monster, or None for other units.</summary>
    public static ACTION_STATE GetUnitActionState(int unitId) => GetHeroOrMonster(unitId)?.GetCurActionStateId() ?? ACTION_STATE.None;

    /// <summary>Returns whether an actor is in the given action state.</summary>
    public static bool IsUnitInState(int unitId, ACTION_STATE state) => GetActor(unitId)?.GetCurActionStateId() == state;

    /// <summary>Returns the weaponType of the hero's weapon, or 0 if it has none.</summary>
    public static int GetHeroWeaponType(int unitId) => GetHero(unitId)?.Weapon?.EquipConfig.weaponType ?? 0;

    /// <summary>Returns the base magic attack of the hero's weapon, without upgrades and other bonuses.</summary>
    public static int GetUnitWeaponMagicAttack(int unitId) =>
        GetHero(unitId)?.Weapon?.GetFixPropertyValue((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MagicAtk) ?? 0;

    /// <summary>Returns the sum of the upgrade and growth levels of the hero's equipment.</summary>
    /// <param name="equipPos">The equipment slot to count (an EquipType). Ignored if isAll is true.</param>
    /// <param name="isAll">Whether to count all slots.</param>
    public static int GetHeroUnitEquipStrength(int unitId, int equipPos, bool isAll) =>
        GetHeroUnitEquipSLv(unitId, equipPos, isAll) + GetHeroUnitEquipGLv(unitId, equipPos, isAll);

    /// <summary>Returns the sum of the upgrade levels of the hero's equipment.</summary>
    /// <param name="equipPos">The equipment slot to count (an EquipType). Ignored if isAll is true.</param>
    /// <param name="isAll">Whether to count all slots.</param>
    public static int GetHeroUnitEquipSLv(int unitId, int equipPos, bool isAll) =>
        SumEquipmentLevels(unitId, equipPos, isAll, static piece => piece.StrengthLv);

    /// <summary>Returns the sum of the growth levels of the hero's equipment.</summary>
    /// <param name="equipPos">The equipment slot to count (an EquipType). Ignored if isAll is true.</param>
    /// <param name="isAll">Whether to count all slots.</param>
    public static int GetHeroUnitEquipGLv(int unitId, int equipPos, bool isAll) => SumEquipmentLevels(unitId, equipPos, isAll, static piece => piece.GrowthLv);

    /// <summary>Returns whether the hero has equipped the item with the given id.</summary>
    public static bool IsHeroHasEquip(int heroId, int equipId)
    {
        if (equipId == 0 || GetHero(heroId) is not { } hero)
            return false;
        foreach (var piece in hero.Equips)
        {
            if (piece.EquipConfig.id == equipId)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Returns whether the player has equipped a rune item with the given id from RuneItemsConfig. This is unrelated to the runes that scripts add and consume.
    /// </summary>
    public static bool IsHeroHasRune(int entityId, int configId) => GetHero(entityId)?.HasRune(configId) == true;

    /// <summary>Returns the level of the hero's main pet, or 0 if it has none.</summary>
    public static int GetFightPetLevel(int unitId) => GetHero(unitId)?.PlayerData?.PetData?.petList.Find(static pet => pet.isMain)?.level ?? 0;

    /// <summary>Returns the id of the hero's job.</summary>
    public static int GetHeroJobId(int unitId) => GetHero(unitId)?.JobConfig?.id ?? 0;

    /// <summary>Returns the player's job setting for the given key, or 0 if it is not set.</summary>
    public static int GetHeroJobSetting(int actorId, int key) => GetHero(actorId)?.PlayerData?.GetJobSettingValue(key) ?? 0;

    /// <summary>Returns the score that determines the bonuses of the hero's temporary equipment (see TempEquitAttrsConfig).</summary>
    public static int GetSelfLizhanScore(int unitId) => GetHero(unitId)?.GetLiZhanScore() ?? 0;

    /// <summary>Returns the player's bound currency (LockMoney) divided by the given amount, rounded down.</summary>
    public static int GetUnitMoneyLayer(int unitId, int perValue) =>
        perValue == 0 ? 0 : BattleHelper.ClampInt((GetHero(unitId)?.PlayerData?.LockMoney ?? 0) / perValue, int.MinValue, int.MaxValue);

    /// <summary>Returns a number that is unique within this battle, for example to identify an icon.</summary>
    public static int GetBundleHash() => BattleHelper.GenBundleHash();

    /// <summary>Returns whether this is a multiplayer battle.</summary>
    public static bool GetBattleMultiplyType() => BattlePlayerManager.Instance.IsMultiPlayer();

    /// <summary>Despite its name, returns false if Pandora60200LevelTypes in the global configuration contains the current level type.</summary>
    public static bool IsMatch60200LevelType() =>
        BattleMain.Instance.Battle != null && GlobalConfig.Pandora60200LevelTypes?.Contains((int)BattleMain.Instance.GetLevelType()) != true;

    /// <summary>Returns the total damage dealt by all players, on the same scale as the displayed damage numbers.</summary>
    public static long GetAllHurtAmount() => BattleMain.Instance.Statistics?.GetAllHurtAmount() ?? 0;

    private static int SumEquipmentLevels(int heroId, int equipType, bool isAll, Func<EquipData, int> level)
    {
        if (GetHero(heroId)?.PlayerData is not { } player)
            return 0;
        int sum = 0;
        foreach (var piece in player.Equips)
        {
            if (isAll || piece.config.equipType == equipType)
                sum += Math.Max(level(piece), 0);
        }
        return sum;
    }
}
