using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.View;

/// <summary>The player's display settings for battles. They do not affect the simulation.</summary>
public static class BattleQualitySetting
{
    private enum Relation { Self, Friend, Other }

    public static bool IsShowSelfBattleEff = true;
    public static bool IsShowFriendBattleEff = true;
    public static bool IsShowSelfSummons = true;
    public static bool IsShowFriendSummons = true;
    /// <summary>Whether damage numbers are shown for hits that the local player's hero deals or takes.</summary>
    public static bool IsShowSelfJumpFont = true;
    /// <summary>Whether damage numbers are shown for hits that allied heroes deal or take.</summary>
    public static bool IsShowFriendJumpFont = true;
    public static bool IsShowSelfPet = true;
    public static bool IsShowFriendPet = true;
    public static bool IsShowSelfCameraShake = true;
    public static bool IsShowOtherCameraShake = true;
    public static bool IsShowSelf2Awake2dAnimation = true;
    public static bool IsShowFrined2Awake2dAnimation = true;

    // These two settings only change when a battle is created.
    public static bool IsEnableEquipEff = true;
    public static bool IsEnableFashionEff = true;

    /// <summary>The quality level of the local player's effects. 0 is the highest.</summary>
    public static int ShowSelfBattleEffLevel;
    public static int ShowFriendBattleEffLevel;

    /// <summary>Reads the settings from the player's preferences. Missing settings default to off.</summary>
    public static void Load()
    {
        IsShowSelfBattleEff = IsOn(nameof(IsShowSelfBattleEff));
        IsShowFriendBattleEff = IsOn(nameof(IsShowFriendBattleEff));
        IsShowSelfSummons = IsOn(nameof(IsShowSelfSummons));
        IsShowFriendSummons = IsOn(nameof(IsShowFriendSummons));
        IsShowSelfJumpFont = IsOn(nameof(IsShowSelfJumpFont));
        IsShowFriendJumpFont = IsOn(nameof(IsShowFriendJumpFont));
        IsShowSelfPet = IsOn(nameof(IsShowSelfPet));
        IsShowFriendPet = IsOn(nameof(IsShowFriendPet));
        IsShowSelfCameraShake = IsOn(nameof(IsShowSelfCameraShake));
        IsShowOtherCameraShake = IsOn(nameof(IsShowOtherCameraShake));
        IsShowSelf2Awake2dAnimation = IsOn(nameof(IsShowSelf2Awake2dAnimation));
        IsShowFrined2Awake2dAnimation = IsOn("IsShowFriend2Awake2dAnimation");
        ShowSelfBattleEffLevel = Preferences.GetInt("BattleEffectLevelSelf");
        ShowFriendBattleEffLevel = Preferences.GetInt("BattleEffectLevelFriend");
    }

    public static bool EffQualityEnable(int entityId) => GetRelationToLocalPlayer(Find(entityId)) switch
    {
        Relation.Self => IsShowSelfBattleEff,
        Relation.Friend => IsShowFriendBattleEff,
        _ => true,
    };

    /// <summary>Returns the quality level of an entity's effects. 0 is the highest quality.</summary>
    public static int EffQualityLevel(int entityId) => GetRelationToLocalPlayer(Find(entityId)) switch
    {
        Relation.Self => ShowSelfBattleEffLevel,
        Relation.Friend => ShowFriendBattleEffLevel,
        _ => 0,
    };

    public static bool EquipEffShowAble(int effectId) =>
        IsEnableEquipEff || DataManager.GetContainer<EffectsConfig>().GetData(effectId) is { isBattleLowShow: true };

    public static bool JobSummonDisEnable(BattleUnit unit) => !IsSummon(unit) || GetRelationToLocalPlayer(unit) switch
    {
        Relation.Self => IsShowSelfSummons,
        Relation.Friend => IsShowFriendSummons,
        _ => true,
    };

    /// <summary>
    /// Returns whether invisibility buffs can hide the entity. Returns false for the summons of a hero whose visual effects are turned off in the settings.
    /// </summary>
    public static bool JobSummonEffEnable(BattleEntity entity) =>
        !IsSummon(entity) || entity.MasterType != ENTITY_TYPE.Hero || EffQualityEnable(entity.EntityIndex);

    public static bool PetDisplayEnable(BattleHero hero) => GetRelationToLocalPlayer(hero) switch
    {
        Relation.Self => IsShowSelfPet,
        Relation.Friend => IsShowFriendPet,
        _ => true,
    };

    /// <summary>Returns whether the 2D animations and full-screen effects of a hero's second awakening skill are shown.</summary>
    public static bool ShowAwake2Animation2d(BattleActor hero) => GetRelationToLocalPlayer(hero) switch
    {
        Relation.Self => IsShowSelf2Awake2dAnimation,
        Relation.Friend => IsShowFrined2Awake2dAnimation,
        _ => true,
    };

    /// <summary>
    /// Returns whether the player's settings allow damage numbers for hits that the entity deals or takes. Returns null if no setting applies to the entity.
    /// </summary>
    public static bool? GetDamageNumberSetting(BattleEntity? entity) => GetRelationToLocalPlayer(entity) switch
    {
        Relation.Self => IsShowSelfJumpFont,
        Relation.Friend => IsShowFriendJumpFont,
        _ => null,
    };

    private static bool IsOn(string preference) => Preferences.GetInt(preference) == 1;

    private static BattleEntity? Find(int entityId) => BattleMain.Instance.BattleScene?.GetUnit<BattleEntity>(entityId);

    // Returns whether the entity counts as a summon in the display settings. Monsters only count as summons if their type is JobSummon.
    private static bool IsSummon(BattleEntity entity) => entity is BattleSummon or BattleMonster { monsterType: MONSTER_TYPE.JobSummon };

    // Returns the relation of an entity to the local player's hero. Entities with a master, such as summons, have the same relation as their master.
    private static Relation GetRelationToLocalPlayer(BattleEntity? entity)
    {
        entity = entity?.GetRootMaster();
        var mainActor = BattleMain.Instance.BattleScene?.MainActor;
        if (entity == null || mainActor == null)
            return Relation.Other;
        if (entity == mainActor)
            return Relation.Self;
        return entity is BattleHero hero && hero.IsFriend(mainActor) ? Relation.Friend : Relation.Other;
    }
}
