using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Scripts;

// Functions for unit AI and for creating summons.
public static partial class PandoraSystem
{
    private const int UnlimitedLifetime = -1;

    /// <summary>
    /// Enables or disables the AI of an actor. Disabling the AI does not stop an actor that is already moving. To stop it, call
    /// <see cref="ForceResetAIAction"/> immediately before disabling the AI. The game enables the AI of all monsters at the end of each dialogue. A hero that
    /// fights automatically gets its AI back in the next room, or 3 seconds after the player has stopped controlling it. To stop a unit for longer, disable its
    /// abilities Move and Attack with <see cref="SetUnitStateAbility"/>.
    /// </summary>
    public static void SetUnitAIEnable(int unitId, bool isEnable) => GetActor(unitId)?.SetAiEnable(isEnable);

    /// <summary>Returns whether the AI of an actor is enabled. Also returns false while a monster's AI is paused, for example during a dialogue.</summary>
    public static bool GetUnitAIEnable(int unitId) => GetActor(unitId)?.AIEnable == true;

    /// <summary>Interrupts the current AI action of an actor, so that the AI selects a new one.</summary>
    public static void ForceResetAIAction(int unitId) => GetEnabledAgent(unitId)?.Action_ResetAction();

    /// <summary>Sends an event to an actor's behaviour tree. The AI must be enabled.</summary>
    public static void SendAIEvent(int unitId, string? eventName)
    {
        if (!string.IsNullOrEmpty(eventName))
            GetEnabledAgent(unitId)?.FireEvent(eventName);
    }

    /// <summary>Sets an integer that the monster's behaviour tree can read. Calls made before the monster's first logic step are ignored.</summary>
    public static void SetMonsterAICustomField(int monsterId, string? field, int value)
    {
        if (!string.IsNullOrEmpty(field))
            GetMonster(monsterId)?.Agent?.Action_SetCustomField(field, value);
    }

    /// <summary>Increases or decreases a custom field of an actor's behaviour tree. The value does not fall below 0.</summary>
    public static void ChangeAICustomField(int unitId, string? fieldName, int changeValue, bool isAdd) =>
        GetActor(unitId)?.Agent?.Action_ChangeCustomField(fieldName ?? "", changeValue, isAdd);

    /// <summary>Sets a custom field of an actor's behaviour tree, unless the field already has a non-zero value.</summary>
    public static void SetAICustomFieldDefault(int unitId, string? key, int defaultValue)
    {
        if (key != null && GetActor(unitId)?.Agent is { } agent && agent.Condition_GetCustomField(key) == 0)
            agent.Action_SetCustomField(key, defaultValue);
    }

    /// <summary>Returns a custom field of an actor's behaviour tree, or 0 if it is not set.</summary>
    public static int GetAICustomField(int unitId, string? key) => string.IsNullOrEmpty(key) ? 0 : GetActor(unitId)?.Agent?.Condition_GetCustomField(key) ?? 0;

    /// <summary>
    /// Spawns a non-combat object and returns its entity id. The object is removed when its lifetime ends or the party leaves the room. For summons that fight,
    /// use <see cref="CreateSummonMonster(int, int, int, int, int, bool, int, bool)"/>.
    /// </summary>
    /// <param name="confId">The id of a row in SummonsConfig. This row also defines the object's lifetime.</param>
    /// <param name="comeId">The unit whose team the object joins.</param>
    /// <param name="followId">The object is removed together with this unit. Its model also moves with the unit, but its position in the battle logic does not.
    /// 0 = no unit.</param>
    public static int CreateSummon([RefersTo(typeof(SummonConfig))] int confId, int comeId, int followId, int x, int y, int z) =>
        ResolveSummonArguments(confId, comeId, followId) is var (config, caller, root)
            ? MoveToLayerOf(caller, caller.CurScene.CreateSummon(config, caller.Camp, root, x, y, z))
            : 0;

    /// <summary>Creates an object that pulls in the enemies on its -x side. It then moves along the x axis and drags them along.</summary>
    /// <param name="effectSpeed">The speed at which enemies are pulled in, in millimetres per second.</param>
    /// <param name="effectBuffId">Unused.</param>
    /// <param name="rangeType">The shape of the range: 0 for a sphere, 1 for a rectangle.</param>
    /// <param name="rangeParam1">The radius of the sphere, or half the width of the rectangle (x axis), in ten-thousandths of a metre.</param>
    /// <param name="rangeParam2">Half the depth of the rectangle (z axis) in ten-thousandths of a metre.</param>
    /// <param name="summonMoveTime">The time in ms before the object starts to move.</param>
    /// <param name="summonSpeed">The speed at which the object moves, in millimetres per second.</param>
    /// <param name="summonMoveDir">The direction of the movement: 0 for -x, any other value for +x.</param>
    public static int CreateAttractSummon(
        [RefersTo(typeof(SummonConfig))] int confId, int comeId, int followId, int x, int y, int z, int effectSpeed, int effectBuffId, int rangeType,
            int rangeParam1, int rangeParam2,
        int summonMoveTime, int summonSpeed, int summonMoveDir) =>
        ResolveSummonArguments(confId, comeId, followId) is var (config, caller, root)
            ? MoveToLayerOf(caller, caller.CurScene.CreateAttractSummon(
                config, caller.Camp, root, x, y, z, effectSpeed, effectBuffId, rangeType, rangeParam1, rangeParam2, summonMoveTime, summonSpeed, summonMoveDir))
            : 0;

    /// <summary>
    /// Summons a monster with the given unit as its master, and returns the monster's entity id. The monster is removed when the party leaves the room, unless
    /// <c>isAcrossScene</c> is set in its config.
    /// </summary>
    /// <param name="lifeTime">The lifetime of the monster in ms. 0 = unlimited.</param>
    /// <param name="linkLife">If true, the monster dies together with its master.</param>
    public static int CreateSummonMonster(int unitId, [RefersTo(typeof(MonsterConfig))] int confId, int x, int y, int z, bool openAI, int lifeTime = 0,
        bool linkLife = false) =>
        CreateSummonMonster(unitId, confId, x, y, z, openAI, null, lifeTime, linkLife);

    /// <summary>
    /// The same as <see cref="CreateSummonMonster(int, int, int, int, int, bool, int, bool)"/>, but also adds the given buffs to the monster.
    /// </summary>
    public static int CreateSummonMonster(int unitId, [RefersTo(typeof(MonsterConfig))] int confId, int x, int y, int z, bool openAI, int[]? bufs,
        int lifeTime = 0, bool linkLife = false)
    {
        if (GetActorWithAttributes(unitId) is not { } master || LevelMonsterData.Create(new() { BaseInfo = new(), ConfigId = confId }) is not { } data)
            return 0;
        data.m_BornBuffArray = bufs;
        var monster = CurScene!.CreateSummonMonster(master, data, new FVector3(x, y, z), master.GetRotation().vector3, openAI);
        monster.SetLiveLink(linkLife);
        if (lifeTime > 0)
            SetLifetime(monster, lifeTime);
        if (data.config.type == (int)MONSTER_TYPE.JobSummon)
            master.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSummonMonster, monster.EntityIndex, 0, confId, 0);
        return monster.EntityIndex;
    }

    /// <summary>
    /// Creates a monster that lives for the given time in ms. Otherwise works like <see cref="CreateSummonMonster(int, int, int, int, int, bool, int, bool)"/>.
    /// </summary>
    public static int CreateSummonMonsterWithTime(int unitId, [RefersTo(typeof(MonsterConfig))] int confId, int x, int y, int z, bool openAI, int lifetime) =>
        CreateSummonMonster(unitId, confId, x, y, z, openAI, lifetime);

    /// <summary>
    /// Returns the unit ids of the master's living summons of type JobSummon with the given monster id, or nil if there are none. If skillId is not 0, only
    /// includes monsters that were summoned by that skill.
    /// </summary>
    public static int[]? GetSummonMonsterIds(int masterId, [RefersTo(typeof(SkillConfig))] int skillId, int monsterId)
    {
        using var found = new PooledUnitList<BattleMonster>();
        if (GetUnit(masterId) != null)
            CurScene!.GetSummonMonstersByFilters(masterId, skillId, monsterId, found.Units);
        return GetIdsOrNullIfEmpty(found.Units);
    }

    /// <summary>Returns the unit's summons of type JobSummon within a radius around the given point.</summary>
    /// <param name="radius">The radius in millimetres, unlike the coordinates, which are in ten-thousandths of a metre. 0 = unlimited.</param>
    public static int[] GetRangeJobSummons(int unitId, int centerX, int centerZ, int radius)
    {
        using var found = new PooledUnitList<BattleMonster>();
        if (unitId != 0)
            CurScene?.GetAllJobSummon(unitId, found.Units);
        found.KeepMatching((centre: new FVector3(centerX, 0, centerZ), range: GetRangeOrUnlimited(MillimetresToPositionUnits(radius))),
            static (summon, key) => summon.GetPosition().Distance2D(key.centre) <= key.range);
        return GetIds(found.Units);
    }

    /// <summary>Returns all heroes, even if they are dead or out of range, followed by the summons from <see cref="GetRangeJobSummons"/>.</summary>
    public static int[] GetRangeHeroAndSummons(int unitId, int centerX, int centerZ, int radius) =>
        [.. GetAllHeros() ?? [], .. GetRangeJobSummons(unitId, centerX, centerZ, radius)];

    /// <summary>Changes the remaining lifetime of a summon.</summary>
    /// <param name="changeType">0 extends the lifetime. Any other value shortens it.</param>
    /// <param name="changeValue">The change in ms. 0 makes the lifetime unlimited.</param>
    public static void ChangeJobSummonLifeTime(int monsterId, int masterId, int changeType, int changeValue)
    {
        if (masterId == 0 || GetMonster(monsterId) is not { } summon || !summon.IsAlive() || summon.MasterId != masterId)
            return;
        if (changeValue == 0)
            SetLifetime(summon, UnlimitedLifetime);
        else if (summon is { UseLifetime: true, Lifetime: not UnlimitedLifetime })
            SetLifetime(summon, BattleHelper.ClampInt(summon.Lifetime + (changeType == 0 ? changeValue : -(long)changeValue), 0, int.MaxValue));
    }

    /// <summary>Returns whether the unit has a master.</summary>
    public static bool GetIsSummons(int unitId) => GetUnitMasterId(unitId) != 0;

    private static MainAgent? GetEnabledAgent(int unitId) => GetActor(unitId) is { AIEnable: true } actor ? actor.Agent : null;

    /// <summary>Sets the total lifetime of a monster, not the time left.</summary>
    private static void SetLifetime(BattleMonster monster, int ms)
    {
        monster.SetUseLifetime(ms != UnlimitedLifetime);
        monster.SetLifeTime(ms);
    }

    /// <summary>Moves a summon to the scene layer of its caster, so that it only affects units in this layer. Returns the id of the summon.</summary>
    private static int MoveToLayerOf(BattleUnit caster, BattleSummon summon)
    {
        summon.BattleUnitSceneTagData.tag = caster.GetSceneTag();
        return summon.EntityIndex;
    }

    private static (SummonConfig, BattleUnit, SceneObject?)? ResolveSummonArguments(int confId, int comeId, int followId)
    {
        // Use the root object, because the model can be replaced and does not exist in headless mode.
        var root = GetUnit(followId)?.Avatar.m_RootTransform;
        if (GetUnit(comeId) is not { } caller || followId != 0 && root == null)
            return null;
        return DataManager.GetContainer<SummonsConfig>().GetData(confId, 0) is { } config ? (config, caller, root) : null;
    }
}
