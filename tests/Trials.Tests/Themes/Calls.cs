using System.Reflection;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;
using Netprotocol;

namespace Frameward.Trials.Tests.Themes;

/// <summary>What the other themes leave to chance: nearly all calls that scripts can make, halos that give each other, changed looks, and NPCs.</summary>
/// <remarks>Such calls may change units for good, so these battles need not come to rest. They must go on without a fault, and end.</remarks>
public sealed class Calls : ITheme
{
    // So few functions in a battle that a new one changes only some of them.
    private const int Functions = 40;

    private const int MostAtOnce = 6, FirstHalo = 60, Halos = 3, FirstNpc = 30, Npcs = 3, Weapon = 50;

    // Its answer is another one for each client, and no battle may depend on it.
    private const string LeftOut = nameof(PandoraSystem.GetMainActorEntityId);

    private static readonly (MethodInfo Method, string Name)[] All =
        [.. typeof(PandoraSystem).GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly)
            .Where(method => !method.IsSpecialName && method.Name != LeftOut).Select(method => (method, $"{method}"))];

    public void Write(TrialContent content, RandomSource dice)
    {
        int[] plain = content.Ids<BuffConfig>();
        for (int id = FirstHalo; id < FirstHalo + Halos; id++)
            content.Add(Halo(id, plain, dice));
        for (int i = 0; i < Crowd.Kinds; i++)
        {
            content.Add(new TrajectoryChangeConfig
            {
                id = Crowd.First + i,
                skills = [Skills.Family(i)],
                count = dice.Below(3),
                effectIds = [.. content.Ids<BattleEffectConfig>().Select(id => new TrajectoryChangeConfig.EffectId
                {
                    sourceEffectId = id,
                    targetEffectId = content.AnyId<BattleEffectConfig>(dice),
                })],
            });
            content.Add(new DeathProtectionConfig { id = Crowd.First + i, heal = dice.Between(50, 500), priority = dice.Below(3) });
        }
        content.Add(new EquipConfig { id = Weapon, equipType = (int)EquipType.Weapon, weaponType = 1, modelResId = "Sword" });
        // Nearly everybody plays the first timeline now and then.
        content["Config/SkillAction/T0.json"] = JsonConvert.SerializeObject(new SkillActionDataBase
        {
            name = "T0",
            fps = 30,
            totalFrame = 20,
            logicTotalFrame = 20,
            speed = 1,
            elementList = [.. dice.Some(2, 4, () => Element(dice))],
        });
        WriteNpcs(content, dice);
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        var arena = battle.Arena;
        if (dice.Percent(3) && battle.AnyFighter(dice) is { } fighter)
            BuffControl.TryAddBuff(FirstHalo + dice.Below(Halos), 0, 0, fighter, fighter, false, []);
        if (dice.Percent(5) && arena.Scene.GetAllNpc() is [{ } npc, ..])
            Use(arena, npc, dice);
        for (int i = dice.Below(MostAtOnce + 1); i > 0; i--)
        {
            var method = new RandomSource(battle.Content.Number, $"function {dice.Below(Functions)}").ByName(All, choice => choice.Name).Method;
            int errors = arena.Errors.Count;
            ApplicationHost.Instance!.GetLua()!.DoString(
                $"PandoraSystem.{method.Name}({string.Join(", ", method.GetParameters().Select(parameter => Argument(parameter, battle, dice)))})");
            // A call that makes no sense is told in the log. What comes of it later must be sound.
            arena.Errors.RemoveRange(errors, arena.Errors.Count - errors);
        }
    }

    private static void Use(Arena arena, BattleNpc npc, RandomSource dice)
    {
        switch (dice.Below(8))
        {
            case 0:
                arena.Scene.RemoveNpc(npc.EntityIndex);
                break;
            case 1:
                arena.Scene.BuyCommodtiy(npc.Uid);
                break;
            case 2:
                arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UpdateNpcHud, Args = $"one:{npc.EntityIndex}" });
                break;
            default:
                arena.Scene.NPCInteractived(npc.Uid, 1);
                break;
        }
    }

    private static BuffConfig Halo(int id, int[] plain, RandomSource dice) => new()
    {
        id = id,
        buffType = (int)BUFF_TYPE.HaloStart + dice.Below(2),
        prob = 1000,
        duration = dice.Between(300, 4000),
        radius = dice.Between(10000, 90000),
        target = (int)dice.OneOf<BUFF_TARGET_TYPE>(),
        enableParams = [(int)BUFF_COEXISTONE_ATTRCOMPARE_TYPE.Attr, (int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyAtk],
        haloEnterType = (int)dice.OneOf<HaloTriggerType>(),
        haloEnterNumChange = 1,
        haloEnterMaxNum = dice.Below(300),
        haloExitType = (int)dice.OneOf<HaloTriggerType>(),
        haloExitNumChange = 1,
        haloExitFixTime = dice.Below(300),
        haloAddBuffs = [FirstHalo + dice.Below(Halos), dice.Percent(50) ? FirstHalo + dice.Below(Halos) : dice.OneOf<int>(plain)],
    };

    private static ISkillActionElement Element(RandomSource dice)
    {
        ISkillActionElement element = dice.Percent(50)
            ? new SkillActionPandoraItem { pandoraId = Scripts.Any(dice), m_bOverIsRemove = dice.Percent(60) }
            : new SkillActionAvatarItem
            {
                source = dice.OneOf(AvatarSourceType.Equip, AvatarSourceType.Monster),
                configId = dice.OneOf(Weapon, Crowd.First + dice.Below(Crowd.Kinds)),
                durationTime = dice.OneOf(0, dice.Between(100, 1500)),
                isRestoreSourceMonsterId = dice.Percent(50),
                isUseTime = dice.Percent(50),
            };
        (element.startFrame, element.endFrame, element.layer) = (dice.Below(10), dice.Between(10, 19), -1);
        return element;
    }

    private static void WriteNpcs(TrialContent content, RandomSource dice)
    {
        int[] ids = [.. Enumerable.Range(FirstNpc, Npcs)];
        foreach (int id in ids)
            content.Add(new NPCConfig
            {
                id = id,
                name = $"Npc {id}",
                resId = "Hermit",
                functionType = (int)dice.OneOf<NPCFuncType>(),
                aniRes = Ground.Family,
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
            PhaseGroups = [new() { Phases = [new() { entityIds = [.. ids], behaviors = [Ground.Ending] }] }],
            Entitys = [.. ids.Select(id => new LevelSceneNPCDatabase
            {
                Globalid = id,
                Type = LevelSceneEntityType.NPC,
                Resid = id,
                Position = [dice.Between(2, 28), 0, dice.Between(-4, 4)],
            })],
        });
        content.Server = info => info.LevelInfo.RoomInfos[0].SceneInfo.NormalList[0].EntityList.Add(ids.Select(id =>
            new BattleEntityInfo { Id = id, NpcInfo = new NpcInfo { ConfigId = id, BaseInfo = new EntityBaseInfo { Uid = (ulong)id } } }));
    }

    private static string Argument(ParameterInfo parameter, TrialBattle battle, RandomSource dice)
    {
        var (type, name) = (parameter.ParameterType, parameter.Name!.ToLowerInvariant());
        if (type == typeof(bool))
            return dice.OneOf("true", "false");
        if (type == typeof(string))
            return dice.OneOf("'one'", "'two'", "''");
        if (type.IsEnum)
            return $"{dice.Member(type)}";
        if (type == typeof(int) || type == typeof(long))
            return $"{Number(name, battle, dice)}";
        if (type == typeof(float))
            return FormattableString.Invariant($"{dice.Fraction(0, 3)}");
        if (type == typeof(int[]) || type == typeof(List<int>))
            return $"{{ {Number(name, battle, dice)} }}";
        if (type == typeof(FFactor))
            return $"PandoraSystem.GetFFactor({dice.Between(1, 9)}, {dice.Between(1, 9)})";
        if (type == typeof(BattleCritData))
            return "BattleCritData()";
        if (type == typeof(Vec3))
            return "Vec3(1, 2, 3)";
        return typeof(Delegate).IsAssignableFrom(type) ? "function() end" : "{ 1, 2, 3, 4, 5, 6, 7, 8 }";
    }

    /// <summary>A number that means something: what it stands for can be told from the parameter's name.</summary>
    public static int Number(string name, TrialBattle battle, RandomSource dice) => name switch
    {
        "length" => dice.Below(9),
        "maintype" => (int)BATTLE_ATTR_TYPE.HighAttr,
        "subtype" or "type" => dice.Below(8),
        "runetype" or "expendid" or "markid" => dice.Between(1, 3),
        _ when name.Contains("buff") => battle.Content.AnyId<BuffConfig>(dice),
        _ when name.Contains("skill") => Skills.Family(dice.Below(4)),
        _ when name.Contains("pandora") => Scripts.Any(dice),
        _ when name.Contains("effect") => battle.Content.AnyId<BattleEffectConfig>(dice),
        _ when name.Contains("conf") => Crowd.First + dice.Below(Crowd.Kinds),
        "attacker" or "victim" => AnyUnit(battle, dice),
        _ when name.EndsWith("id") || name.Contains("entity") => AnyUnit(battle, dice),
        _ => dice.Percent(50) ? dice.Below(10) : dice.Between(-500, 60000),
    };

    private static int AnyUnit(TrialBattle battle, RandomSource dice) => battle.AnyFighter(dice)?.EntityIndex ?? 0;
}
