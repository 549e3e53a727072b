using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scripts;

// What a unit is, what a hero owns, and what kind of battle this is.
public static partial class PandoraSystem
{
    /// <summary>Whether the unit is a hero.</summary>
    public static bool IsHero(int entityId) => GetHero(entityId) != null;

    /// <summary>Whether the unit is a monster, a summoned one included.</summary>
    public static bool IsMonster(int actorId) => GetMonster(actorId) != null;

    /// <summary>Whether the unit is a boss.</summary>
    public static bool IsBoss(int actorId) => GetMonsterType(actorId) == MONSTER_TYPE.Boss;

    /// <summary>Whether the last in the unit's line of masters is a monster; false when one of them is gone.</summary>
    public static bool UnitIsMonster(int unitId)
    {
        var unit = GetUnit(unitId);
        while (unit?.HasMaster() == true)
            unit = GetUnit(unit.MasterId);
        return unit?.Type == ENTITY_TYPE.Monster;
    }

    /// <summary>
    /// An <see cref="ENTITY_TYPE"/>: 0 hero, 1 monster, 2 region, 3 projectile, 7 destructible, 9 pet;
    /// -1 without the unit. What <see cref="CreateSummon"/> makes counts as 0.
    /// </summary>
    public static int GetUnitType(int unitId) => (int?)GetUnit(unitId)?.Type ?? -1;

    /// <summary>The type of a monster; None for any other unit.</summary>
    public static MONSTER_TYPE GetMonsterType(int unitId) => GetMonster(unitId)?.monsterType ?? MONSTER_TYPE.None;

    /// <summary>The id of a monster's row in MonstersConfig.</summary>
    public static int GetMonsterConfigIdByUnitId(int unitId) => GetMonster(unitId)?.monsterData.config.id ?? 0;

    /// <summary>How the monster came into the room: a <see cref="SUMERU_MONSTERGROUP_TYPE"/>; -1 without the monster.</summary>
    public static int GetMonsterCreatePointType(int unitId) => (int?)GetMonster(unitId)?.monsterData.MonsterCreateType ?? -1;

    /// <summary>The unit's master; 0 when it has none.</summary>
    public static int GetUnitMasterId(int unitId) => GetUnit(unitId)?.MasterId ?? 0;

    /// <summary>The level; -1 for all but heroes and monsters.</summary>
    public static int GetUnitLevel(int unitId) => GetHeroOrMonster(unitId)?.UnitData.Attr?.Level ?? -1;

    /// <summary>Whether two units are of the same camp, as a unit and itself are.</summary>
    public static bool IsUnitFriend(int unitId, int checkUnitId) => GetUnit(checkUnitId) is { } other && GetUnit(unitId)?.IsFriend(other) == true;

    /// <summary>Whether two units are of hostile camps. A neutral one has no enemies.</summary>
    public static bool IsUnitEnemy(int unitId, int checkUnitId) => GetUnit(checkUnitId) is { } other && GetUnit(unitId)?.IsEnemy(other) == true;

    /// <summary>Whether the unit can be hit, and does not lie dead.</summary>
    public static bool IsUnitCanBeAttack(int unitId) => GetUnit(unitId)?.StateController.CanBeHit() == true && !IsUnitInState(unitId, ACTION_STATE.Dead);

    /// <summary>Despite its name, true for every actor but an invisible monster.</summary>
    public static bool IsNotVisibleActor(int unitId) => GetActor(unitId) is { } actor && !IsInvisibleMonster(actor);

    /// <summary>What a hero or a monster is doing; None for any other unit.</summary>
    public static ACTION_STATE GetUnitActionState(int unitId) => GetHeroOrMonster(unitId)?.GetCurActionStateId() ?? ACTION_STATE.None;

    /// <summary>Whether an actor is doing this.</summary>
    public static bool IsUnitInState(int unitId, ACTION_STATE state) => GetActor(unitId)?.GetCurActionStateId() == state;

    /// <summary>The kind of the hero's weapon in its equipment row; 0 without a weapon.</summary>
    public static int GetHeroWeaponType(int unitId) => GetHero(unitId)?.Weapon?.EquipConfig.weaponType ?? 0;

    /// <summary>The magic attack that the hero's weapon gives.</summary>
    public static int GetUnitWeaponMagicAttack(int unitId) =>
        GetHero(unitId)?.Weapon?.GetFixPropertyValue((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MagicAtk) ?? 0;

    /// <summary>Levels of strength and of growth together, of the equipment of one type or of all.</summary>
    public static int GetHeroUnitEquipStrength(int unitId, int equipPos, bool isAll) =>
        GetHeroUnitEquipSLv(unitId, equipPos, isAll) + GetHeroUnitEquipGLv(unitId, equipPos, isAll);

    /// <summary>Levels of strength, of the equipment of one type or of all.</summary>
    public static int GetHeroUnitEquipSLv(int unitId, int equipPos, bool isAll) => SumEquipLevels(unitId, equipPos, isAll, static piece => piece.StrengthLv);

    /// <summary>Levels of growth, of the equipment of one type or of all.</summary>
    public static int GetHeroUnitEquipGLv(int unitId, int equipPos, bool isAll) => SumEquipLevels(unitId, equipPos, isAll, static piece => piece.GrowthLv);

    /// <summary>Whether the hero wears the equipment of that id.</summary>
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
    /// Whether the player wears a rune of that row of RuneItemsConfig, which its item names as runeAttr.
    /// Those that scripts give and spend are others.
    /// </summary>
    public static bool IsHeroHasRune(int entityId, int configId) => GetHero(entityId)?.HasRune(configId) == true;

    /// <summary>The level of the pet that fights beside the hero; 0 without one.</summary>
    public static int GetFightPetLevel(int unitId) => GetHero(unitId)?.PlayerData?.PetData?.petList.Find(static pet => pet.isMain)?.level ?? 0;

    /// <summary>The id of the hero's job.</summary>
    public static int GetHeroJobId(int unitId) => GetHero(unitId)?.JobConfig?.id ?? 0;

    /// <summary>What the player has set for the job under this key; 0 when nothing.</summary>
    public static int GetHeroJobSetting(int actorId, int key) => GetHero(actorId)?.PlayerData?.GetJobSettingValue(key) ?? 0;

    /// <summary>The score of the player's record that decides about its further attributes.</summary>
    public static int GetSelfLizhanScore(int unitId) => GetHero(unitId)?.GetLiZhanScore() ?? 0;

    /// <summary>How many times the hero's bound money holds a sum.</summary>
    public static int GetUnitMoneyLayer(int unitId, int perValue) =>
        perValue == 0 ? 0 : BattleHelper.ClampInt((GetHero(unitId)?.PlayerData?.LockMoney ?? 0) / perValue, int.MinValue, int.MaxValue);

    /// <summary>A number that nobody else gets in this battle.</summary>
    public static int GetBundleHash() => BattleHelper.GenBundleHash();

    /// <summary>Whether several players take part.</summary>
    public static bool GetBattleMultiplyType() => BattlePlayerManager.Instance.IsMultiPlayer();

    /// <summary>Despite its name, true when the level's type is not among those that the game's constants list.</summary>
    public static bool IsMatch60200LevelType() =>
        BattleMain.Instance.Battle != null && GlobalConfig.Pandora60200LevelTypes?.Contains((int)BattleMain.Instance.GetLevelType()) != true;

    /// <summary>The damage that all players have dealt, in shown HP.</summary>
    public static long GetAllHurtAmount() => BattleMain.Instance.Statistics?.GetAllHurtAmount() ?? 0;

    private static int SumEquipLevels(int heroId, int equipType, bool isAll, Func<EquipData, int> level)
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
