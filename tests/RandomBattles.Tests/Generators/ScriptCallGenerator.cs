/*
 * Tests the script interface by calling random public functions of PandoraSystem from Lua, with
 * arguments that are guessed from parameter types and names. AddContent first adds auras, skill
 * elements, NPCs and other configs, so that many calls find real data. In each step,
 * TriggerRandomEvents may add an aura or use an NPC, and then runs up to six calls. CreateArgument
 * turns a parameter into Lua source text and leaves the choice of integers to
 * CreateNumberArgument. Errors raised during a call are dropped, while errors recorded before it
 * are kept.
 */
using System.Reflection;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;
using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Calls random script functions.</summary>
/// <remarks>The calls can change units permanently, so the test does not check the state of the heroes.</remarks>
public sealed class ScriptCallGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Calls";

    // Each battle uses only a subset of the functions, so that adding a function does not change every generated battle.
    private const int FunctionsPerBattle = 40;

    /// <summary>
    /// Auras use the buff ids 60 to 62, which must not collide with buffs from other generators.
    /// MaxCallsPerStep is inclusive, because the loop draws below MaxCallsPerStep + 1.
    /// </summary>
    private const int MaxCallsPerStep = 6, FirstAuraId = 60, AuraCount = 3, FirstNpcId = 30, NpcCount = 3, WeaponId = 50;

    // Excluded because its result is different on each client.
    private const string ExcludedMethodName = nameof(PandoraSystem.GetMainActorEntityId);

    /// <summary>
    /// The text of the method contains its parameter types, so overloads have different names and
    /// can be chosen separately. IsSpecialName leaves out property and event accessors, which are
    /// not called like functions.
    /// </summary>
    private static readonly (MethodInfo Method, string Name)[] Methods =
        [.. typeof(PandoraSystem).GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly)
            .Where(method => !method.IsSpecialName && method.Name != ExcludedMethodName).Select(method => (method, $"{method}"))];

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        // Read before the auras are added, so that this list does not contain them. CreateAuraBuff
        // relies on this to tell plain buffs from auras.
        int[] plainBuffIds = content.GetIds<BuffConfig>();
        for (int id = FirstAuraId; id < FirstAuraId + AuraCount; id++)
            content.Add(CreateAuraBuff(id, plainBuffIds, random));
        // Both configs reuse the monster config ids, because CreateNumberArgument returns such an
        // id for parameters with "conf" in their name. One range then fits several kinds of
        // config.
        for (int i = 0; i < MonsterGenerator.MonsterTypeCount; i++)
        {
            content.Add(new TrajectoryChangeConfig
            {
                id = MonsterGenerator.FirstMonsterId + i,
                skills = [SkillGenerator.GetBaseSkillId(i)],
                count = random.NextBelow(3),
                effectIds = [.. content.GetIds<BattleEffectConfig>().Select(id => new TrajectoryChangeConfig.EffectId
                {
                    sourceEffectId = id,
                    targetEffectId = content.ChooseId<BattleEffectConfig>(random),
                })],
            });
            content.Add(new DeathProtectionConfig
            {
                id = MonsterGenerator.FirstMonsterId + i,
                heal = random.NextInRange(50, 500),
                priority = random.NextBelow(3)
            });
        }
        // CreateElement can choose this id for avatar changes, so the weapon has to exist even
        // though nothing else here equips it.
        content.Add(new EquipConfig { id = WeaponId, equipType = (int)EquipType.Weapon, weaponType = 1, modelResId = "Sword" });
        // Replaces the skill timeline T0 with a random one. Many skills use T0, so its random elements are executed often.
        content["Config/SkillAction/T0.json"] = JsonConvert.SerializeObject(new SkillActionDataBase
        {
            name = "T0",
            fps = 30,
            totalFrame = 20,
            logicTotalFrame = 20,
            speed = 1,
            elementList = [.. random.CreateArray(2, 4, () => CreateElement(random))],
        });
        AddNpcs(content, random);
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        var arena = battle.Arena;
        // The fighter is both source and target. The aura ids are consecutive, so an offset below
        // AuraCount always gives one that AddContent has created.
        if (random.RollPercentChance(3) && battle.ChooseLivingFighter(random) is { } fighter)
            BuffControl.TryAddBuff(FirstAuraId + random.NextBelow(AuraCount), 0, 0, fighter, fighter, false, []);
        // The list pattern requires at least one NPC and takes the first. Once all NPCs have been
        // removed, the event is skipped.
        if (random.RollPercentChance(5) && arena.Scene.GetAllNpc() is [{ } npc, ..])
            TriggerRandomNpcEvent(arena, npc, random);
        for (int i = random.NextBelow(MaxCallsPerStep + 1); i > 0; i--)
        {
            // The seed consists of the battle number and a slot from 0 to 39, so a slot leads to
            // the same function during the whole battle and no table has to be stored. Two slots
            // can lead to the same function, so a battle uses at most 40 different ones.
            var method = new RandomSource(battle.Content.Number, $"function {random.NextBelow(FunctionsPerBattle)}").ChooseByStableHash(Methods,
                choice => choice.Name).Method;
            // Remembers the length of the list, so that only errors added by this call are
            // removed. With 2 errors before and 5 after the call, the last 3 are dropped.
            int errors = arena.Errors.Count;
            // The arguments come from the running random sequence and not from the slot, so
            // repeated calls of a function get different values. A function with an int buffId and
            // a bool could be called with (12, true).
            ApplicationHost.Instance!.GetLua()!.DoString(
                $"PandoraSystem.{method.Name}({string.Join(", ", method.GetParameters().Select(parameter => CreateArgument(parameter, battle, random)))})");
            // Ignore errors that are caused by random arguments. Errors in later steps still make the test fail.
            arena.Errors.RemoveRange(errors, arena.Errors.Count - errors);
        }
    }

    private static void TriggerRandomNpcEvent(Arena arena, BattleNpc npc, RandomSource random)
    {
        // Removing, buying and the HUD message have a chance of 1 in 8 each, and interaction takes
        // the other 5. Removal is rare, so that NPCs stay available for the other events.
        switch (random.NextBelow(8))
        {
            case 0:
                arena.Scene.RemoveNpc(npc.EntityIndex);
                break;
            case 1:
                arena.Scene.BuyCommodtiy(npc.Uid);
                break;
            case 2:
                arena.SendCommand(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UpdateNpcHud, Args = $"one:{npc.EntityIndex}" });
                break;
            default:
                arena.Scene.NPCInteractived(npc.Uid, 1);
                break;
        }
    }

    /// <summary>
    /// Auras can add other auras or even themselves. The first entry of haloAddBuffs is always an
    /// aura, and the second is one about half of the time, so chains and cycles are tested. The
    /// duration is limited, so a single aura ends by itself.
    /// </summary>
    private static BuffConfig CreateAuraBuff(int id, int[] plainBuffIds, RandomSource random) => new()
    {
        id = id,
        buffType = (int)BUFF_TYPE.HaloStart + random.NextBelow(2),
        prob = 1000,
        duration = random.NextInRange(300, 4000),
        radius = random.NextInRange(10000, 90000),
        target = (int)random.Choose<BUFF_TARGET_TYPE>(),
        enableParams = [(int)BUFF_COEXISTONE_ATTRCOMPARE_TYPE.Attr, (int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyAtk],
        haloEnterType = (int)random.Choose<HaloTriggerType>(),
        haloEnterNumChange = 1,
        haloEnterMaxNum = random.NextBelow(300),
        haloExitType = (int)random.Choose<HaloTriggerType>(),
        haloExitNumChange = 1,
        haloExitFixTime = random.NextBelow(300),
        haloAddBuffs =
        [
            FirstAuraId + random.NextBelow(AuraCount),
            random.RollPercentChance(50) ? FirstAuraId + random.NextBelow(AuraCount) : random.Choose<int>(plainBuffIds),
        ],
    };

    /// <summary>
    /// Creates either a script element or an avatar change. The start is at most frame 9 and the
    /// end is between 10 and 19, so an element never ends before it starts and always fits into the
    /// 20 frames of T0.
    /// </summary>
    private static ISkillActionElement CreateElement(RandomSource random)
    {
        ISkillActionElement element = random.RollPercentChance(50)
            ? new SkillActionPandoraItem { pandoraId = ScriptGenerator.ChooseId(random), m_bOverIsRemove = random.RollPercentChance(60) }
            : new SkillActionAvatarItem
            {
                source = random.Choose(AvatarSourceType.Equip, AvatarSourceType.Monster),
                configId = random.Choose(WeaponId, MonsterGenerator.FirstMonsterId + random.NextBelow(MonsterGenerator.MonsterTypeCount)),
                durationTime = random.Choose(0, random.NextInRange(100, 1500)),
                isRestoreSourceMonsterId = random.RollPercentChance(50),
                isUseTime = random.RollPercentChance(50),
            };
        (element.startFrame, element.endFrame, element.layer) = (random.NextBelow(10), random.NextInRange(10, 19), -1);
        return element;
    }

    /// <summary>
    /// Replaces the Arena scene with one that contains NPCs. The ids 30 to 32 serve as config id,
    /// scene entity id, phase entry and unit id, so the config, the scene and the battle message
    /// match without a mapping.
    /// </summary>
    private static void AddNpcs(RandomBattleContent content, RandomSource random)
    {
        int[] ids = [.. Enumerable.Range(FirstNpcId, NpcCount)];
        foreach (int id in ids)
            content.Add(new NPCConfig
            {
                id = id,
                name = $"Npc {id}",
                resId = "Hermit",
                functionType = (int)random.Choose<NPCFuncType>(),
                aniRes = BasicContentGenerator.ClipSetName,
                defaultAni = "idle",
                interAni = "act",
                afterAni = "idle",
            });
        content["Config/LevelScene/Arena.json"] = JsonConvert.SerializeObject(new LevelSceneDatabase
        {
            PrefabPath = "Scene/Arena",
            XSize = [0, 30],
            YSize = [5, -5],
            BirthPosition = [new() { Position = [5, 0, 0] }],
            PhaseGroups = [new() { Phases = [new() { entityIds = [.. ids], behaviors = [BasicContentGenerator.EndBattleBehavior] }] }],
            Entitys = [.. ids.Select(id => new LevelSceneNPCDatabase
            {
                Globalid = id,
                Type = LevelSceneEntityType.NPC,
                Resid = id,
                Position = [random.NextInRange(2, 28), 0, random.NextInRange(-4, 4)],
            })],
        });
        // The NPCs have to be in the message as well as in the scene file. The callback expects a
        // first room with at least one phase and fails otherwise. It creates new messages on each
        // call, so battles do not share them.
        content.ModifyBattleInfo = info => info.LevelInfo.RoomInfos[0].SceneInfo.NormalList[0].EntityList.Add(ids.Select(id =>
            new BattleEntityInfo { Id = id, NpcInfo = new NpcInfo { ConfigId = id, BaseInfo = new EntityBaseInfo { Uid = (ulong)id } } }));
    }

    /// <summary>
    /// Returns Lua source text, not a value, so strings need their quotes and lists their braces.
    /// The name is converted to lower case, because CreateNumberArgument compares with lower-case
    /// words: buffId becomes buffid.
    /// </summary>
    private static string CreateArgument(ParameterInfo parameter, RandomBattleRun battle, RandomSource random)
    {
        var (type, name) = (parameter.ParameterType, parameter.Name!.ToLowerInvariant());
        if (type == typeof(bool))
            return random.Choose("true", "false");
        if (type == typeof(string))
            return random.Choose("'one'", "'two'", "''");
        if (type.IsEnum)
            return $"{random.ChooseEnumValue(type)}";
        // CreateNumberArgument checks the names from top to bottom, so the order matters: skillid
        // contains "skill" and gets a skill id, although it also ends with "id", which would
        // otherwise give a unit id.
        if (type == typeof(int) || type == typeof(long))
            return $"{CreateNumberArgument(name, battle, random)}";
        // The invariant format always writes a decimal point. With a decimal comma, 1,5 would
        // reach Lua as two arguments.
        if (type == typeof(float))
            return FormattableString.Invariant($"{random.NextFloat(0, 3)}");
        // Passes a table with a single number, which is chosen by the name of the list parameter.
        if (type == typeof(int[]) || type == typeof(List<int>))
            return $"{{ {CreateNumberArgument(name, battle, random)} }}";
        if (type == typeof(FFactor))
            return $"PandoraSystem.GetFFactor({random.NextInRange(1, 9)}, {random.NextInRange(1, 9)})";
        if (type == typeof(BattleCritData))
            return "BattleCritData()";
        if (type == typeof(Vec3))
            return "Vec3(1, 2, 3)";
        // Callbacks get an empty function. Any other type gets a table of eight numbers, enough
        // for code that reads several entries by index.
        return typeof(Delegate).IsAssignableFrom(type) ? "function() end" : "{ 1, 2, 3, 4, 5, 6, 7, 8 }";
    }

    /// <summary>Returns a number that is valid for a parameter with the given name, for example the id of an existing buff.</summary>
    public static int CreateNumberArgument(string name, RandomBattleRun battle, RandomSource random) => name switch
    {
        "length" => random.NextBelow(9),
        "maintype" => (int)BATTLE_ATTR_TYPE.HighAttr,
        "subtype" or "type" => random.NextBelow(8),
        "runetype" or "expendid" or "markid" => random.NextInRange(1, 3),
        _ when name.Contains("buff") => battle.Content.ChooseId<BuffConfig>(random),
        _ when name.Contains("skill") => SkillGenerator.GetBaseSkillId(random.NextBelow(4)),
        _ when name.Contains("pandora") => ScriptGenerator.ChooseId(random),
        _ when name.Contains("effect") => battle.Content.ChooseId<BattleEffectConfig>(random),
        _ when name.Contains("conf") => MonsterGenerator.FirstMonsterId + random.NextBelow(MonsterGenerator.MonsterTypeCount),
        "attacker" or "victim" => ChooseUnitId(battle, random),
        _ when name.EndsWith("id") || name.Contains("entity") => ChooseUnitId(battle, random),
        _ => random.RollPercentChance(50) ? random.NextBelow(10) : random.NextInRange(-500, 60000),
    };

    /// <summary>
    /// Returns 0 if no living fighter can be chosen, so that calls can still be generated when all
    /// fighters are dead.
    /// </summary>
    private static int ChooseUnitId(RandomBattleRun battle, RandomSource random) => battle.ChooseLivingFighter(random)?.EntityIndex ?? 0;
}
