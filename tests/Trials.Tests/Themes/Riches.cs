using Netprotocol;

namespace Frameward.Trials.Tests.Themes;

/// <summary>Everything that a player can own or have reached, with rows in all tables that it draws on; and items in use.</summary>
public sealed class Riches : ITheme
{
    private const int FirstPiece = 20;

    // Rows that only show or tell something.
    private static readonly Type[] Shown =
    [
        typeof(EffectConfig), typeof(AudioConfig), typeof(LanguageConfig), typeof(EquipPartAniConfig), typeof(EquipMatConfig),
        typeof(BattleExpressionConfig), typeof(BattleHurtDisplayConfig), typeof(BattleBubbletConfig),
    ];

    // Rows of the fight itself, where most that is empty is so on purpose.
    private static readonly Type[] Sparse =
        [typeof(UnitAttrConfig), typeof(BattleEffectConfig), typeof(MonsterConfig), typeof(SummonConfig)];

    // Who the player is, which others have settled.
    private static readonly HashSet<string> Identity =
        ["seat", "camp", "leader", "teamId", "entityBaseInfo", "battleRobotInfo", "guideJobId", "initHpPercent", "roleId", "jobId", "mode", "online", "combos", "skillList"];

    public void Write(TrialContent content, RandomSource dice)
    {
        for (int id = 1; id <= Filler.Ids; id++)
            content.Add(new SkillConfig
            {
                id = id,
                initialId = id,
                level = 1,
                skillType = (int)SKILL_TYPE.Passive,
                skillActon = Timelines.AnySimple(dice), // an item may cast it
                equipRandIds = [content.AnyId<EquipRandConfig>(dice)],
            });
        for (var type = EquipType.Wing; type <= EquipType.Pyx; type++)
        {
            int id = FirstPiece + (int)type;
            var place = type < EquipType.Secret ? EquipPositionType.Ornament : EquipPositionType.Support;
            content.Add(new EquipConfig { id = id, equipType = (int)type, equippositionType = (int)place, equipLv = 1, quality = 3 });
            foreach (var hero in content.Heroes)
                hero.Equips.Add(new EquipInfo { BaseInfo = new EquipBaseInfo { Uid = (ulong)id, ConfigId = id, Quality = 3 } });
        }
        var empty = content.EmptyTables.Where(table => !Shown.Contains(table.Row)).ToArray();
        foreach (var (row, keys) in empty)
            foreach (int[] key in Keys(row, keys))
            {
                object added = Activator.CreateInstance(row)!;
                for (int i = 0; i < keys.Length; i++)
                    row.GetField(keys[i])!.SetValue(added, key[i]);
                content.Add(added);
            }
        foreach (var form in content.Rows(typeof(WeaponShapeTypeConfig)).Cast<WeaponShapeTypeConfig>())
            form.typeId = form.id; // weapons ask for it by this number
        // Only now has each of them others to name.
        int number = dice.Float();
        foreach (var table in empty.Select(table => table.Row).Append(typeof(EquipConfig)))
            Complete(table, 100);
        foreach (var table in Sparse)
            Complete(table, 15);
        content.Global.commFoundation2s = Array.ConvertAll([1, 2], type => new BattleGlobalConfig.CommFoundation2
        {
            levelType = content.Level.levelType,
            minType = (int)BATTLE_ATTR_TYPE.HighAttr,
            subType = dice.Between(1, 20),
            type = type, // a share, or an amount
            velue = dice.Between(5, 40),
        });
        foreach (var partner in content.Rows(typeof(RoleLinkageConfig)).Cast<RoleLinkageConfig>())
            partner.unitAttrs = [new() { job = Ground.Job, id = Crowd.Attributes }]; // a hero with a partner has no others
        var filler = new Filler(content, dice, Identity);
        foreach (var hero in content.Heroes)
            filler.Complete((Google.Protobuf.IMessage)hero);

        void Complete(Type table, int share)
        {
            var filler = new Filler(content, new RandomSource(number, table.Name), Identity);
            foreach (object row in content.Rows(table))
                filler.Complete(row, share);
        }
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (dice.Percent(5))
            battle.Arena.Command(battle.Heroes[dice.Below(battle.Heroes.Count)].GetSeat(), new UseItemFrame { ConfigId = dice.Between(1, Filler.Ids), Count = 1 });
    }

    /// <summary>Every combination of a few numbers, and of all members of an enumeration.</summary>
    private static IEnumerable<int[]> Keys(Type row, string[] columns)
    {
        IEnumerable<int[]> keys = [[]];
        foreach (string column in columns)
        {
            var kind = row.GetField(column)!.GetCustomAttributes(typeof(NamesAttribute), false) is [NamesAttribute { Kind: { IsEnum: true } named }] ? named : null;
            int[] values = kind != null ? [.. Enum.GetValues(kind).Cast<object>().Select(Convert.ToInt32)]
                : [.. Enumerable.Range(1, Filler.Ids)];
            keys = [.. keys.SelectMany(_ => values, (key, value) => (int[])[.. key, value])];
        }
        return keys;
    }
}
