using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Scripts;

// Steering a unit's AI, and calling summons into the room.
public static partial class PandoraSystem
{
    private const int UnlimitedLifetime = -1;

    /// <summary>Switches the AI of an actor on or off. Who runs when it goes off runs on, unless <see cref="ForceResetAIAction"/> comes just before.</summary>
    public static void SetUnitAIEnable(int unitId, bool isEnable) => GetActor(unitId)?.SetAiEnable(isEnable);

    /// <summary>Whether the AI of an actor is on.</summary>
    public static bool GetUnitAIEnable(int unitId) => GetActor(unitId)?.AIEnable == true;

    /// <summary>Lets an actor's AI drop what it is doing and choose anew.</summary>
    public static void ForceResetAIAction(int unitId) => GetEnabledAgent(unitId)?.Action_ResetAction();

    /// <summary>Sends an event to the tree of an actor whose AI is on.</summary>
    public static void SendAIEvent(int unitId, string? eventName)
    {
        if (!string.IsNullOrEmpty(eventName))
            GetEnabledAgent(unitId)?.FireEvent(eventName);
    }

    /// <summary>Sets a whole number that the monster's tree can read. A monster has its agent from its first step on.</summary>
    public static void SetMonsterAICustomField(int monsterId, string? field, int value)
    {
        if (!string.IsNullOrEmpty(field))
            GetMonster(monsterId)?.Agent?.Action_SetCustomField(field, value);
    }

    /// <summary>Adds to a field of an actor's tree or takes away from it, down to 0.</summary>
    public static void ChangeAICustomField(int unitId, string? fieldName, int changeValue, bool isAdd) =>
        GetActor(unitId)?.Agent?.Action_ChangeCustomField(fieldName ?? "", changeValue, isAdd);

    /// <summary>Sets a field of an actor's tree that reads 0.</summary>
    public static void SetAICustomFieldDefault(int unitId, string? key, int defaultValue)
    {
        if (key != null && GetActor(unitId)?.Agent is { } agent && agent.Condition_GetCustomField(key) == 0)
            agent.Action_SetCustomField(key, defaultValue);
    }

    /// <summary>A field of an actor's tree; 0 when it was never set.</summary>
    public static int GetAICustomField(int unitId, string? key) => string.IsNullOrEmpty(key) ? 0 : GetActor(unitId)?.Agent?.Condition_GetCustomField(key) ?? 0;

    /// <summary>
    /// Makes a thing of the camp of comeId at a point, in position units, and answers its entity id: the model of a row of SummonsConfig. It stands there
    /// and does nothing by itself. It has no master, and without an attrId no HP. It goes after the row's lifetime, which -1 makes endless, with the unit
    /// that followId names, and with the room. One that fights is a <see cref="CreateSummonMonster(int, int, int, int, int, bool, int, bool)"/>.
    /// </summary>
    public static int CreateSummon([RefersTo(typeof(SummonConfig))] int confId, int comeId, int followId, int x, int y, int z) =>
        FindSummonData(confId, comeId, followId) is var (config, caller, root) ? caller.CurScene.CreateSummon(config, caller.Camp, root, x, y, z).EntityIndex
            : 0;

    /// <summary>
    /// A summon that pulls the enemies before it to itself for summonMoveTime ms, and then drags them along. Speeds are in thousandths of a world
    /// unit a second. It looks along -x at first, and gives no buff. Its range is that of
    /// <see cref="GetRangeEnemyWithUnit"/>; a summonMoveDir of 0 drags to -x.
    /// </summary>
    public static int CreateAttractSummon(
        [RefersTo(typeof(SummonConfig))] int confId, int comeId, int followId, int x, int y, int z, int effectSpeed, int effectBuffId, int rangeType,
            int rangeParam1, int rangeParam2,
        int summonMoveTime, int summonSpeed, int summonMoveDir) =>
        FindSummonData(confId, comeId, followId) is var (config, caller, root)
            ? caller.CurScene.CreateAttractSummon(
                config, caller.Camp, root, x, y, z, effectSpeed, effectBuffId, rangeType, rangeParam1, rangeParam2, summonMoveTime, summonSpeed, summonMoveDir)
                .EntityIndex
            : 0;

    /// <summary>
    /// Makes a monster that serves an actor, at a point in position units, and answers its entity id. It lives for so many ms, or for 0 until it is
    /// killed, and no longer than the party stays in the room; with linkLife it dies with its master.
    /// </summary>
    public static int CreateSummonMonster(int unitId, [RefersTo(typeof(MonsterConfig))] int confId, int x, int y, int z, bool openAI, int lifeTime = 0,
        bool linkLife = false) =>
        CreateSummonMonster(unitId, confId, x, y, z, openAI, null, lifeTime, linkLife);

    /// <summary>The same, born with these buffs.</summary>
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

    /// <summary>The same as <see cref="CreateSummonMonster(int, int, int, int, int, bool, int, bool)"/> with a lifetime.</summary>
    public static int CreateSummonMonsterWithTime(int unitId, [RefersTo(typeof(MonsterConfig))] int confId, int x, int y, int z, bool openAI, int lifetime) =>
        CreateSummonMonster(unitId, confId, x, y, z, openAI, lifetime);

    /// <summary>A master's living job summons of one kind, with a skillId only those of that skill; nil for none.</summary>
    public static int[]? GetSummonMonsterIds(int masterId, [RefersTo(typeof(SkillConfig))] int skillId, int monsterId)
    {
        using var found = new PooledUnits<BattleMonster>();
        if (GetUnit(masterId) != null)
            CurScene!.GetSummonMonstersByFilters(masterId, skillId, monsterId, found.Units);
        return GetIdsOrNull(found.Units);
    }

    /// <summary>The unit's job summons within so many thousandths of a world unit of a point, or all for 0. The point is in position units.</summary>
    public static int[] GetRangeJobSummons(int unitId, int centerX, int centerZ, int radius)
    {
        using var found = new PooledUnits<BattleMonster>();
        if (unitId != 0)
            CurScene?.GetAllJobSummon(unitId, found.Units);
        found.RemoveUnless((centre: new FVector3(centerX, 0, centerZ), range: GetRangeOrNoLimit(ToPositionUnits(radius))),
            static (summon, key) => summon.GetPosition().Distance2D(key.centre) <= key.range);
        return GetIds(found.Units);
    }

    /// <summary>All heroes, dead and distant ones too, and then what <see cref="GetRangeJobSummons"/> finds.</summary>
    public static int[] GetRangeHeroAndSummons(int unitId, int centerX, int centerZ, int radius) =>
        [.. GetAllHeros() ?? [], .. GetRangeJobSummons(unitId, centerX, centerZ, radius)];

    /// <summary>Lengthens the limited life of a master's summon by so many ms for changeType 0, else shortens it. A changeValue of 0 lifts the limit.</summary>
    public static void ChangeJobSummonLifeTime(int monsterId, int masterId, int changeType, int changeValue)
    {
        if (masterId == 0 || GetMonster(monsterId) is not { } summon || !summon.IsAlive() || summon.MasterId != masterId)
            return;
        if (changeValue == 0)
            SetLifetime(summon, UnlimitedLifetime);
        else if (summon is { UseLifetime: true, Lifetime: not UnlimitedLifetime })
            SetLifetime(summon, BattleHelper.ClampInt(summon.Lifetime + (changeType == 0 ? changeValue : -(long)changeValue), 0, int.MaxValue));
    }

    /// <summary>Whether the unit has a master.</summary>
    public static bool GetIsSummons(int unitId) => GetUnitMasterId(unitId) != 0;

    private static MainAgent? GetEnabledAgent(int unitId) => GetActor(unitId) is { AIEnable: true } actor ? actor.Agent : null;

    private static void SetLifetime(BattleMonster monster, int ms)
    {
        monster.SetUseLifetime(ms != UnlimitedLifetime);
        monster.SetLifeTime(ms);
    }

    private static (SummonConfig, BattleUnit, SceneObject?)? FindSummonData(int confId, int comeId, int followId)
    {
        // The root, not the model: a change of looks destroys the model, and only where somebody looks.
        var root = GetUnit(followId)?.Avatar.m_RootTransform;
        if (GetUnit(comeId) is not { } caller || followId != 0 && root == null)
            return null;
        return DataManager.GetContainer<SummonsConfig>().GetData(confId, 0) is { } config ? (config, caller, root) : null;
    }
}
