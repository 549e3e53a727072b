/*
 * Fills a battle with random buffs and applies them to living fighters while it runs. AddContent
 * first creates 30 plain buffs of a few types, then three auras that hand out those buffs, and
 * last a stacking rule for each pair of types. The ids are laid out so that buffs six apart share
 * a type, and TriggerRandomEvents uses this to apply two buffs of one type shortly after each
 * other.
 */
namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds random buffs, auras and buff stacking rules.</summary>
public sealed class BuffGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Buffs";

    /// <summary>The type and index of the physical defence attribute, which some buffs increase by a percentage of physical attack.</summary>
    public static readonly (int, int) AttributeConversionTarget = ((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyDef);

    // Each battle uses only a few types of buffs, so that buffs of the same type often interact.
    private const int Count = 30, KindsPerBattle = 6;

    /// <summary>
    /// The pattern reads as "not BianTa, and below EquipMinBuff". The two types starting at
    /// EquipMinBuff are then added by hand, because the filter cuts them off.
    /// </summary>
    private static readonly BUFF_TYPE[] NonAuraTypes =
        [.. Enum.GetValues<BUFF_TYPE>().Where(kind => kind is not BUFF_TYPE.BianTa and < BUFF_TYPE.EquipMinBuff), BUFF_TYPE.EquipMinBuff,
            BUFF_TYPE.EquipMinBuff + 1];

    private static readonly BUFF_TYPE[] AuraTypes = [BUFF_TYPE.HaloStart, BUFF_TYPE.HaloStart + 1];

    // Abilities that are disabled by stun, freeze and similar buffs
    private static readonly UNIT_ABILITY_TYPE[] AbilitiesDisabledByStun = [UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.Attack, UNIT_ABILITY_TYPE.ChangeDirection];

    /// <summary>
    /// Members come from different enums, so they are stored as plain numbers next to their kind. A
    /// number means nothing without that kind.
    /// </summary>
    private static readonly (BATTLE_ATTR_TYPE Kind, int Member)[] ModifiableAttributes =
    [
        (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp), (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyAtk),
        (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MagicDef), (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.DexRate),
        (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyCritRate), (BATTLE_ATTR_TYPE.BaseAttr, (int)BATTLE_BASE_ATTR.BaseStr),
        (BATTLE_ATTR_TYPE.Element, (int)BATTLE_ELEMENT_ATTR.FireAtk), (BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate),
        (BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.AttackSpeedRate), (BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness),
    ];

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        // The array must have exactly KindsPerBattle entries, because the loop below indexes it
        // with id % KindsPerBattle. The draws are separate, so a type can occur twice.
        BUFF_TYPE[] battleKinds = random.CreateArray(KindsPerBattle, KindsPerBattle, () => random.ChooseByStableHash(NonAuraTypes, kind => kind.ToString()));
        // Ids 1, 7, 13, 19 and 25 share battleKinds[1], and ids 6, 12, 18, 24 and 30 share
        // battleKinds[0]. Each entry thus serves five buffs.
        for (int id = 1; id <= Count; id++)
            content.Add(CreateBuff(id, battleKinds[id % KindsPerBattle], random));
        // Taken before the auras are added, so that an aura cannot hand out itself or another
        // aura.
        int[] plainBuffIds = content.GetIds<BuffConfig>();
        for (int id = Count + 1; id <= Count + 3; id++)
        {
            // Auras get the ids 31 to 33. They start as ordinary buffs, and their radius is then
            // replaced by one from a wider range.
            var halo = CreateBuff(id, random.Choose<BUFF_TYPE>(AuraTypes), random);
            (halo.radius, halo.target, halo.haloAddBuffs) = (random.NextInRange(5000, 60000), (int)random.Choose<BUFF_TARGET_TYPE>(),
                random.CreateArray(1, 2, () => random.Choose<int>(plainBuffIds)));
            (halo.haloEnterType, halo.haloEnterNumChange, halo.haloEnterMaxNum) =
                ((int)random.Choose<HaloTriggerType>(), random.NextInRange(1, 3), random.NextBelow(500));
            (halo.haloExitType, halo.haloExitNumChange, halo.haloExitFixTime) =
                ((int)random.Choose<HaloTriggerType>(), random.NextInRange(1, 3), random.NextBelow(500));
            content.Add(halo);
        }

        BUFF_TYPE[] all = [.. NonAuraTypes, .. AuraTypes];
        // One number serves all rules. Combined with a name such as "Stun meets Frozen", it gives
        // each pair its own source, so a new buff type does not alter the rules of existing pairs.
        int number = random.NextSeed();
        // The table covers all ordered pairs, including a type with itself. What happens when A is
        // held and B is added is drawn separately from the reverse case.
        foreach (var held in all)
            content.Add(new BuffStatusConfig
            {
                id = (int)held,
                statuss = [.. all.Select(added => CreateStackingRule(added, held == added, new RandomSource(number, $"{held} meets {added}")))]
            });
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        // Both choices can be null when nobody is alive, in which case nothing is added. They can
        // also return the same fighter, who then buffs himself.
        if (random.RollPercentChance(20) && battle.ChooseLivingFighter(random) is { } caster && battle.ChooseLivingFighter(random) is { } holder)
        {
            int id = battle.Content.ChooseId<BuffConfig>(random);
            AddBuff(id);
            // Half of the time a second buff follows, six ids further and wrapped into 1 to 30: id
            // 1 leads to 7, and id 30 leads to 35 % 30 + 1 = 6. For plain buffs this is the same
            // type, because 30 is a multiple of 6; changing Count or KindsPerBattle must keep it
            // so.
            if (random.RollPercentChance(50))
                battle.Schedule(random.NextInRange(1, 15), () => AddBuff((id + KindsPerBattle - 1) % Count + 1));

            void AddBuff(int buff) => BuffControl.TryAddBuff(buff, 0, 0, caster, holder, false, []);
        }
        // The category is 0 or 1, the same values that CreateBuff hands out.
        if (random.RollPercentChance(2))
            battle.ChooseLivingFighter(random)?.BuffController.RemoveBuffWithCategory(random.NextBelow(2));
    }

    private static BuffConfig CreateBuff(int id, BUFF_TYPE kind, RandomSource random)
    {
        // These types get the fixed list of disabled abilities below; the others get up to two
        // random ones.
        bool disablesUnit = kind is BUFF_TYPE.Stun or BUFF_TYPE.Stone or BUFF_TYPE.Frozen or BUFF_TYPE.Sleep or BUFF_TYPE.CoexistStun;
        // Listing 1000 twice makes it the prob of two buffs in three, with 500 for the rest. A
        // heartInterval of 0 is the common case, at 70 percent.
        return new BuffConfig
        {
            id = id,
            buffType = (int)kind,
            subType = random.NextBelow(3),
            prob = random.Choose(1000, 1000, 500),
            lv = random.NextBelow(50),
            isChange = random.RollPercentChance(20),
            category = random.NextBelow(2),
            duration = random.NextInRange(100, 2500),
            limitAbilitiys = disablesUnit ? [.. AbilitiesDisabledByStun.Select(ability => (int)ability)]
                : random.CreateArray(0, 2, () => random.NextInRange(1, (int)UNIT_ABILITY_TYPE.MAX - 1)),
            heartInterval = random.RollPercentChance(30) ? random.NextInRange(50, 900) : 0,
            isStartHeart = random.RollPercentChance(20),
            hurt = random.NextBelow(60),
            rate = random.RollPercentChance(20) ? random.NextBelow(50) : 0,
            heartInterval2 = random.NextInRange(200, 900),
            hurt2 = random.NextBelow(30),
            radius = random.NextInRange(5000, 30000),
            overlayLimit = random.NextBelow(4),
            intValue = random.NextBelow(400),
            isDeadWithCaster = random.RollPercentChance(15),
            enableValue = random.NextBelow(5),
            enableParams = [(int)BUFF_COEXISTONE_ATTRCOMPARE_TYPE.Attr, (int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyAtk, random.NextBelow(2)],
            attrPropertys = random.CreateArray(0, 2, () => CreateAttrProperty(random)),
            propTranss = random.RollPercentChance(10) ? [CreateAttributeConversion(random)] : null,
        };
    }

    private static BuffConfig.AttrProperty CreateAttrProperty(RandomSource random)
    {
        var (kind, member) = random.Choose(ModifiableAttributes);
        bool isRatio = random.RollPercentChance(40);
        // For Extra attributes this depends on the enum order: members up to CastingSpeedRate
        // count as rates. For HighAttr the two rates in ModifiableAttributes are named, so a new
        // rate there must be added here too.
        bool isRate = kind == BATTLE_ATTR_TYPE.Extra ? member <= (int)BATTLE_EXTRA_ATTR.CastingSpeedRate
            : kind == BATTLE_ATTR_TYPE.HighAttr && member is (int)BATTLE_HIGH_ATTR.DexRate or (int)BATTLE_HIGH_ATTR.PhyCritRate;
        // Ratios and rates get a fraction from -0.3 to 0.4, other attributes a whole number from
        // -40 to 80. MaxHp can thus change by 50 points or by 0.2 as a ratio, while DexRate gets a
        // fraction even as a fixed addition, where 50 would be far out of scale.
        return new()
        {
            mainType = (int)kind,
            subType = member,
            numType = (int)(isRatio ? ATTR_OVERLAY_TYPE.RateAdd : random.Choose(ATTR_OVERLAY_TYPE.FixNumAdd, ATTR_OVERLAY_TYPE.ExtraFixNumAdd)),
            value = isRatio || isRate ? random.NextFloat(-0.3f, 0.4f) : random.NextInRange(-40, 80),
        };
    }

    /// <summary>
    /// The source is physical attack and the target comes from the public
    /// AttributeConversionTarget, so code that reads that field stays in step with the buffs.
    /// </summary>
    private static BuffConfig.PropTrans CreateAttributeConversion(RandomSource random) => new()
    {
        cType = random.NextBelow(2),
        srcType = (int)BATTLE_ATTR_TYPE.HighAttr,
        srcSubType = (int)BATTLE_HIGH_ATTR.PhyAtk,
        tType = AttributeConversionTarget.Item1,
        tSubType = AttributeConversionTarget.Item2,
        srcTransValue = random.NextInRange(1000, 9000),
    };

    private static BuffStatusConfig.Status CreateStackingRule(BUFF_TYPE added, bool isSameKind, RandomSource random)
    {
        // Repeated values act as weights. For equal types the three outcomes are equally likely;
        // for different types Normal has three chances in five, None and Cover one each, and
        // Overlay cannot occur.
        var outcome = isSameKind ? random.Choose(BUFF_ADDITION_STATUS.Normal, BUFF_ADDITION_STATUS.Cover, BUFF_ADDITION_STATUS.Overlay)
            : random.Choose(BUFF_ADDITION_STATUS.None, BUFF_ADDITION_STATUS.Normal, BUFF_ADDITION_STATUS.Normal, BUFF_ADDITION_STATUS.Normal,
                BUFF_ADDITION_STATUS.Cover);
        return new() { type = (int)added, value = (int)outcome, subValue = random.NextBelow(4), enableValue = random.NextBelow(5) };
    }
}
