using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds random config rows and player data that the other generators do not create. Also makes players use random items during the battle.</summary>
public sealed class MiscContentGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Riches";

    private const int EquipIdOffset = 20;

    // Tables that only affect the view
    private static readonly Type[] DisplayOnlyTables =
    [
        typeof(EffectConfig), typeof(AudioConfig), typeof(LanguageConfig), typeof(EquipPartAniConfig), typeof(EquipMatConfig),
        typeof(BattleExpressionConfig), typeof(BattleHurtDisplayConfig), typeof(BattleBubbletConfig),
    ];

    // Tables whose rows normally leave most fields empty. The generator fills only a few fields in each row.
    private static readonly Type[] SparseTables =
        [typeof(UnitAttrConfig), typeof(BattleEffectConfig), typeof(MonsterConfig), typeof(SummonConfig)];

    // Fields that identify the player or are set by other generators
    private static readonly HashSet<string> ExcludedFields =
        ["seat", "camp", "leader", "teamId", "entityBaseInfo", "battleRobotInfo", "guideJobId", "initHpPercent", "roleId", "jobId", "mode", "online", "combos",
            "skillList"];

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        for (int id = 1; id <= FieldFiller.MaxRowId; id++)
            content.Add(new SkillConfig
            {
                id = id,
                initialId = id,
                level = 1,
                skillType = (int)SKILL_TYPE.Passive,
                skillActon = TimelineGenerator.ChooseSimpleTimelineName(random), // the skill that is cast when the item is used
                equipRandIds = [content.ChooseId<EquipRandConfig>(random)],
            });
        for (var type = EquipType.Wing; type <= EquipType.Pyx; type++)
        {
            int id = EquipIdOffset + (int)type;
            var place = type < EquipType.Secret ? EquipPositionType.Ornament : EquipPositionType.Support;
            content.Add(new EquipConfig { id = id, equipType = (int)type, equippositionType = (int)place, equipLv = 1, quality = 3 });
            foreach (var hero in content.Heroes)
                hero.Equips.Add(new EquipInfo { BaseInfo = new EquipBaseInfo { Uid = (ulong)id, ConfigId = id, Quality = 3 } });
        }
        var empty = content.EmptyTables.Where(table => !DisplayOnlyTables.Contains(table.Row)).ToArray();
        foreach (var (row, keys) in empty)
            foreach (int[] key in CreateKeyCombinations(row, keys))
            {
                object added = Activator.CreateInstance(row)!;
                for (int i = 0; i < keys.Length; i++)
                    row.GetField(keys[i])!.SetValue(added, key[i]);
                content.Add(added);
            }
        foreach (var form in content.GetRows(typeof(WeaponShapeTypeConfig)).Cast<WeaponShapeTypeConfig>())
            form.typeId = form.id; // weapons look up their model by this id
        // Fill the fields after all rows have been added, because fields can refer to rows of other tables.
        int number = random.NextSeed();
        foreach (var table in empty.Select(table => table.Row).Append(typeof(EquipConfig)))
            FillTable(table, 100);
        foreach (var table in SparseTables)
            FillTable(table, 15);
        content.Global.commFoundation2s = Array.ConvertAll([1, 2], type => new BattleGlobalConfig.CommFoundation2
        {
            levelType = content.Level.levelType,
            minType = (int)BATTLE_ATTR_TYPE.HighAttr,
            subType = random.NextInRange(1, 20),
            type = type, // a percentage or a flat bonus
            velue = random.NextInRange(5, 40),
        });
        foreach (var partner in content.GetRows(typeof(RoleLinkageConfig)).Cast<RoleLinkageConfig>())
            // In Cindral levels, heroes use the attributes of a partner character. Each partner therefore needs an entry for the heroes' job.
            partner.unitAttrs = [new() { job = BasicContentGenerator.JobId, id = MonsterGenerator.UnitAttributesId }];
        var filler = new FieldFiller(content, random, ExcludedFields);
        foreach (var hero in content.Heroes)
            filler.FillEmptyFields((Google.Protobuf.IMessage)hero);

        void FillTable(Type table, int percent)
        {
            var filler = new FieldFiller(content, new RandomSource(number, table.Name), ExcludedFields);
            foreach (object row in content.GetRows(table))
                filler.FillEmptyFields(row, percent);
        }
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        if (random.RollPercentChance(5))
            battle.Arena.SendCommand(battle.Heroes[random.NextBelow(battle.Heroes.Count)].GetSeat(),
                new UseItemFrame { ConfigId = random.NextInRange(1, FieldFiller.MaxRowId), Count = 1 });
    }

    /// <summary>Returns all combinations of key values for a table. Enum columns take every enum value, and other columns take the generated row ids.</summary>
    private static IEnumerable<int[]> CreateKeyCombinations(Type row, string[] columns)
    {
        IEnumerable<int[]> keys = [[]];
        foreach (string column in columns)
        {
            var kind = row.GetField(column)!.GetCustomAttributes(typeof(RefersToAttribute), false) is [RefersToAttribute { TargetType: { IsEnum: true } named }]
                ? named : null;
            int[] values = kind != null ? [.. Enum.GetValues(kind).Cast<object>().Select(Convert.ToInt32)]
                : [.. Enumerable.Range(1, FieldFiller.MaxRowId)];
            keys = [.. keys.SelectMany(_ => values, (key, value) => (int[])[.. key, value])];
        }
        return keys;
    }
}
