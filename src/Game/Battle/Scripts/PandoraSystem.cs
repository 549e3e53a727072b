using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Scripts;

/// <summary>Everything that a battle script may ask and do. Each public member is a function of the global table of this name.</summary>
/// <remarks>
/// Units are named by entity id. One that is unknown, of another kind, or without the attributes that a member needs, counts as missing:
/// then nothing happens and the answer is 0, false or an empty list, unless the member names another. The same holds without a battle.
/// Positions and distances are in position units, ten-thousandths of a world unit; times are in ms, and rates in thousandths, unless a member says
/// otherwise. Skills go by their initial id, which all levels of one share. HP comes in two scales: stored HP is what units
/// have, and shown HP, as in the numbers over a unit, is that times <see cref="GetUnitHpRateInt"/>.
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
    private static BattleActor? GetHeroOrMonster(int id) => GetActor(id) is { Type: ENTITY_TYPE.Hero or ENTITY_TYPE.Monster } actor ? actor : null;

    /// <summary>The hero, if this client plays it. Only the display may depend on that.</summary>
    private static BattleHero? GetLocalHero(int id) => GetHero(id) is { } hero && hero.IsMainActor() ? hero : null;

    private static BattleAttribute? GetAttributes(int id) => GetUnit(id)?.UnitData?.Attr;
    private static BattleAttribute? GetActorAttributes(int id) => GetActor(id)?.UnitData?.Attr;

    private static T? GetActionState<T>(int id) where T : ActionState => GetActor(id)?.ActionStateController.GetCurState() as T;

    private static bool IsInvisibleMonster(BattleUnit unit) => unit is BattleMonster { monsterType: MONSTER_TYPE.Invisible };
    private static int[] ToCoordinates(FVector3 position) => [position.x, position.y, position.z];
}
