namespace Frameward.Trials.Tests.Themes;

/// <summary>Buffs of every kind, what happens when two of them meet, and halos that give some of them.</summary>
public sealed class Buffs : ITheme
{
    /// <summary>The attribute that buffs fill from another one.</summary>
    public static readonly (int, int) TransferTarget = ((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyDef);

    // So few kinds in a battle that they often meet their like: a buff's rival is that many ids away.
    private const int Count = 30, KindsAtOnce = 6;

    private static readonly BUFF_TYPE[] Kinds =
        [.. Enum.GetValues<BUFF_TYPE>().Where(kind => kind is not BUFF_TYPE.BianTa and < BUFF_TYPE.EquipMinBuff), BUFF_TYPE.EquipMinBuff,
            BUFF_TYPE.EquipMinBuff + 1];

    private static readonly BUFF_TYPE[] Halos = [BUFF_TYPE.HaloStart, BUFF_TYPE.HaloStart + 1];

    // What a held unit cannot do
    private static readonly UNIT_ABILITY_TYPE[] Held = [UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.Attack, UNIT_ABILITY_TYPE.ChangeDirection];

    private static readonly (BATTLE_ATTR_TYPE Kind, int Member)[] Changed =
    [
        (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp), (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyAtk),
        (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MagicDef), (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.DexRate),
        (BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyCritRate), (BATTLE_ATTR_TYPE.BaseAttr, (int)BATTLE_BASE_ATTR.BaseStr),
        (BATTLE_ATTR_TYPE.Element, (int)BATTLE_ELEMENT_ATTR.FireAtk), (BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate),
        (BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.AttackSpeedRate), (BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness),
    ];

    public void Write(TrialContent content, RandomSource dice)
    {
        BUFF_TYPE[] some = dice.Some(KindsAtOnce, KindsAtOnce, () => dice.ByName(Kinds, kind => kind.ToString()));
        for (int id = 1; id <= Count; id++)
            content.Add(Buff(id, some[id % KindsAtOnce], dice));
        int[] plain = content.Ids<BuffConfig>();
        for (int id = Count + 1; id <= Count + 3; id++)
        {
            var halo = Buff(id, dice.OneOf<BUFF_TYPE>(Halos), dice);
            (halo.radius, halo.target, halo.haloAddBuffs) = (dice.Between(5000, 60000), (int)dice.OneOf<BUFF_TARGET_TYPE>(),
                dice.Some(1, 2, () => dice.OneOf<int>(plain)));
            (halo.haloEnterType, halo.haloEnterNumChange, halo.haloEnterMaxNum) = ((int)dice.OneOf<HaloTriggerType>(), dice.Between(1, 3), dice.Below(500));
            (halo.haloExitType, halo.haloExitNumChange, halo.haloExitFixTime) = ((int)dice.OneOf<HaloTriggerType>(), dice.Between(1, 3), dice.Below(500));
            content.Add(halo);
        }

        BUFF_TYPE[] all = [.. Kinds, .. Halos];
        int number = dice.Float();
        foreach (var held in all)
            content.Add(new BuffStatusConfig { id = (int)held, statuss = [.. all.Select(added => Meeting(added, held == added, new RandomSource(number, $"{held} meets {added}")))] });
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (dice.Percent(20) && battle.AnyFighter(dice) is { } caster && battle.AnyFighter(dice) is { } holder)
        {
            int id = battle.Content.AnyId<BuffConfig>(dice);
            Give(id);
            if (dice.Percent(50))
                battle.Later(dice.Between(1, 15), () => Give((id + KindsAtOnce - 1) % Count + 1));

            void Give(int buff) => BuffControl.TryAddBuff(buff, 0, 0, caster, holder, false, []);
        }
        if (dice.Percent(2))
            battle.AnyFighter(dice)?.BuffController.RemoveBuffWithCategory(dice.Below(2));
    }

    private static BuffConfig Buff(int id, BUFF_TYPE kind, RandomSource dice)
    {
        bool holds = kind is BUFF_TYPE.Stun or BUFF_TYPE.Stone or BUFF_TYPE.Frozen or BUFF_TYPE.Sleep or BUFF_TYPE.CoexistStun;
        return new BuffConfig
        {
            id = id,
            buffType = (int)kind,
            subType = dice.Below(3),
            prob = dice.OneOf(1000, 1000, 500),
            lv = dice.Below(50),
            isChange = dice.Percent(20),
            category = dice.Below(2),
            duration = dice.Between(100, 2500),
            limitAbilitiys = holds ? [.. Held.Select(ability => (int)ability)] : dice.Some(0, 2, () => dice.Between(1, (int)UNIT_ABILITY_TYPE.MAX - 1)),
            heartInterval = dice.Percent(30) ? dice.Between(50, 900) : 0,
            isStartHeart = dice.Percent(20),
            hurt = dice.Below(60),
            rate = dice.Percent(20) ? dice.Below(50) : 0,
            heartInterval2 = dice.Between(200, 900),
            hurt2 = dice.Below(30),
            radius = dice.Between(5000, 30000),
            overlayLimit = dice.Below(4),
            intValue = dice.Below(400),
            isDeadWithCaster = dice.Percent(15),
            enableValue = dice.Below(5),
            enableParams = [(int)BUFF_COEXISTONE_ATTRCOMPARE_TYPE.Attr, (int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyAtk, dice.Below(2)],
            attrPropertys = dice.Some(0, 2, () => Change(dice)),
            propTranss = dice.Percent(10) ? [Transfer(dice)] : null,
        };
    }

    private static BuffConfig.AttrProperty Change(RandomSource dice)
    {
        var (kind, member) = dice.OneOf(Changed);
        bool isShare = dice.Percent(40);
        bool isRate = kind == BATTLE_ATTR_TYPE.Extra ? member <= (int)BATTLE_EXTRA_ATTR.CastingSpeedRate
            : kind == BATTLE_ATTR_TYPE.HighAttr && member is (int)BATTLE_HIGH_ATTR.DexRate or (int)BATTLE_HIGH_ATTR.PhyCritRate;
        return new()
        {
            mainType = (int)kind,
            subType = member,
            numType = (int)(isShare ? ATTR_OVERLAY_TYPE.RateAdd : dice.OneOf(ATTR_OVERLAY_TYPE.FixNumAdd, ATTR_OVERLAY_TYPE.ExtraFixNumAdd)),
            value = isShare || isRate ? dice.Fraction(-0.3f, 0.4f) : dice.Between(-40, 80),
        };
    }

    private static BuffConfig.PropTrans Transfer(RandomSource dice) => new()
    {
        cType = dice.Below(2),
        srcType = (int)BATTLE_ATTR_TYPE.HighAttr,
        srcSubType = (int)BATTLE_HIGH_ATTR.PhyAtk,
        tType = TransferTarget.Item1,
        tSubType = TransferTarget.Item2,
        srcTransValue = dice.Between(1000, 9000),
    };

    private static BuffStatusConfig.Status Meeting(BUFF_TYPE added, bool isSameKind, RandomSource dice)
    {
        var outcome = isSameKind ? dice.OneOf(BUFF_ADDITION_STATUS.Normal, BUFF_ADDITION_STATUS.Cover, BUFF_ADDITION_STATUS.Overlay)
            : dice.OneOf(BUFF_ADDITION_STATUS.None, BUFF_ADDITION_STATUS.Normal, BUFF_ADDITION_STATUS.Normal, BUFF_ADDITION_STATUS.Normal,
                BUFF_ADDITION_STATUS.Cover);
        return new() { type = (int)added, value = (int)outcome, subValue = dice.Below(4), enableValue = dice.Below(5) };
    }
}
