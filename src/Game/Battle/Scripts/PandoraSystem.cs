using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Scripts;

/// <summary>The functions that battle scripts can call. Every public member is available in the global Lua table PandoraSystem.</summary>
/// <remarks>
/// These conventions apply unless a function states otherwise. Unit ids are entity ids. Skill ids are base ids, which are the same for all levels. Positions
/// and distances are in ten-thousandths of a metre, times in ms, and rates in thousandths. Without a running battle or a suitable unit, a function does nothing
/// and returns 0, false or an empty list. Multiply HP values by <see cref="GetUnitHpRateInt"/> to get the displayed HP.
/// </remarks>
public static partial class PandoraSystem
{
    private static BattleScene? CurScene => BattleMain.Instance.BattleScene;
    private static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    private static T? GetUnit<T>(int unitId) where T : BattleEntity => unitId == 0 ? null : CurScene?.GetUnit<T>(unitId);
    private static BattleUnit? GetUnit(int entityId) => GetUnit<BattleUnit>(entityId);
    private static BattleHero? GetMainActor() => CurScene?.MainActor;

    private static BattleActor? GetActor(int id) => GetUnit<BattleActor>(id);
    private static BattleHero? GetHero(int id) => GetUnit<BattleHero>(id);
    private static BattleMonster? GetMonster(int id) => GetUnit<BattleMonster>(id);
    /// <summary>Returns the hero or monster with this id. Units created by CreateSummon also count, because their type is Hero.</summary>
    private static BattleActor? GetHeroOrMonster(int id) => GetActor(id) is { Type: ENTITY_TYPE.Hero or ENTITY_TYPE.Monster } actor ? actor : null;

    /// <summary>
    /// Returns the hero if it belongs to the local player, otherwise null. Only use it for display purposes, because the result differs between clients.
    /// </summary>
    private static BattleHero? GetHeroIfLocal(int id) => GetHero(id) is { } hero && hero.IsMainActor() ? hero : null;

    private static BattleAttribute? GetAttributes(int id) => GetUnit(id)?.UnitData?.Attr;
    private static BattleAttribute? GetActorAttributes(int id) => GetActor(id)?.UnitData?.Attr;

    private static T? GetActionState<T>(int id) where T : ActionState => GetActor(id)?.ActionStateController.GetCurState() as T;

    /// <summary>Returns whether the unit is a monster of type Invisible, a helper that attacks on behalf of its master. Ignores invisibility buffs.</summary>
    private static bool IsInvisibleMonster(BattleUnit unit) => unit is BattleMonster { monsterType: MONSTER_TYPE.Invisible };
    private static int[] ToCoordinates(FVector3 position) => [position.x, position.y, position.z];
}
