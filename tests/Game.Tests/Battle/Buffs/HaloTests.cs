/*
 * Exercises halo buffs, which hand other buffs to units within a radius and take them back when a
 * unit leaves or the halo ends. A test builds a BuffYard from buff configs, which get ids from 1
 * in the order they are written, so the numbers in haloAddBuffs, Add and Give are positions in
 * that text. It then starts the halo, advances time with Steps, and reads buff counts, halo
 * membership or event names.
 */
using static Frameward.Game.Tests.Battle.Buffs.BuffYard;

namespace Frameward.Game.Tests.Battle.Buffs;

public class HaloTests
{
    private const string Gift = "{ cycleType: 1 }";

    [Fact]
    public void ADirectHaloGivesAtItsRimAndTakesBackBeyond()
    {
        // The owner stands at 10 and a radius of 20000 is 2 units, so a guest at 12 is exactly on
        // the rim and 120001 is just beyond it.
        var yard = new BuffYard(Gift + ", { buffType: 501, cycleType: 1, radius: 20000, target: 2, haloAddBuffs: [1] }");
        var guest = yard.Dummy(12);
        var atOwner = Listen(
            yard.Owner, BATTLE_UNIT_EVENT.OnLuaUnitEnterHalo, BATTLE_UNIT_EVENT.OnLuaUnitExitHalo, BATTLE_UNIT_EVENT.BuffDisableInformHalo);
        var atGuest = Listen(guest, BATTLE_UNIT_EVENT.OnLuaEnterHalo, BATTLE_UNIT_EVENT.OnLuaExitHalo);
        int halo = yard.Add(2);
        yard.Steps(2);
        Assert.Equal((1, false), (guest.BuffController.BuffCount, yard.Buffs.IsExitIdBuff(1)));

        guest.SetPosition(new FVector3(120001, 0, 0), true);
        yard.Steps();
        Assert.Equal((0, false), (guest.BuffController.BuffCount, yard.Buffs.IsUnitInHalo(guest.EntityIndex, halo)));
        Assert.Equal(["OnLuaUnitEnterHalo", "OnLuaUnitExitHalo", "BuffDisableInformHalo"], atOwner);

        guest.SetPosition(new FVector3(110000, 0, 0), true);
        yard.Steps();
        // The owner's death must take the gift back at once, as no step runs before the check.
        yard.Owner.ForceKill();
        Assert.False(guest.BuffController.IsExitIdBuff(1));
        Assert.Equal(["OnLuaEnterHalo", "OnLuaExitHalo", "OnLuaEnterHalo", "OnLuaExitHalo"], atGuest);
    }

    /// <summary>
    /// At 32 ms a step, a fixed 1000 ms needs 32 steps (31 make only 992) and 500 ms needs 16. A
    /// value rising by 2 per ms gains 64 a step and passes 1000 at the 16th.
    /// </summary>
    [Theory]
    [InlineData(HaloTriggerType.FixTime, 32, 16, false)]
    [InlineData(HaloTriggerType.ValueChange, 16, 4, true)]
    public void ASlowHaloTakesTimeToEnterAndToLeave(HaloTriggerType type, int entering, int leaving, bool keepsTheBuff)
    {
        var yard = new BuffYard(Gift + $$"""
            , { buffType: 501, cycleType: 1, radius: 20000, haloAddBuffs: [1], haloEnterType: {{(int)type}}, haloExitType: {{(int)type}},
                haloEnterMaxNum: 1000, haloEnterNumChange: 2, haloExitFixTime: 500, haloExitNumChange: 4 }
            """);
        var guest = yard.Dummy(11);
        int halo = yard.Add(2);
        (bool, bool) After(int steps)
        {
            yard.Steps(steps);
            return (yard.Buffs.IsUnitInHalo(guest.EntityIndex, halo), guest.BuffController.IsExitIdBuff(1));
        }

        // The guest counts as inside from the start, yet gets the gift only when entering
        // completes.
        Assert.Equal((true, false), After(entering - 1));
        Assert.Equal((true, true), After(1));
        guest.SetPosition(new FVector3(15f, 0, 0), true);
        Assert.Equal((true, true), After(leaving - 1));
        Assert.Equal((false, keepsTheBuff), After(1));
    }

    [Theory]
    [InlineData(HaloTriggerType.Direct)]
    [InlineData(HaloTriggerType.FixTime)]
    public void HalosThatGiveEachOtherReachEverybodyOnce(HaloTriggerType type)
    {
        string reach = $"cycleType: 1, radius: 15000, target: 1, haloEnterType: {(int)type}";
        var yard = new BuffYard($"{{ buffType: 501, {reach}, haloAddBuffs: [1, 2, 3] }}, {{ buffType: 502, {reach}, haloAddBuffs: [1] }}, {Gift}");
        // The last dummy is 1.4 from the one at 11 and more than the radius of 1.5 from the rest,
        // so only a halo that was itself given can reach it.
        BattleMonster[] friends = [yard.Owner, yard.Dummy(10.5f), yard.Dummy(11), yard.Dummy(12.4f)]; // only the others reach the last
        yard.Add(1);
        yard.Steps(20);
        foreach (var friend in friends)
            Assert.Equal([1, 2, 3], friend.BuffController.GetAllBuffs().Select(buff => buff.configId).Order());
    }

    [Fact]
    public void AHaloThatOnlySpreadsOnceReachesEverybodyFromEverybody()
    {
        var yard = new BuffYard(Gift + ", { buffType: 501, cycleType: 1, radius: 20000, target: 1, haloAddBuffs: [3] }"
            + ", { buffType: 502, cycleType: 1, radius: 20000, target: 1, haloAddBuffs: [1] }");
        BattleMonster[] friends = [yard.Owner, yard.Dummy(10.5f), yard.Dummy(11)];
        // Buff 2 gives buff 3, itself a halo, to three units. Each of them then gives buff 1 to
        // all three, so a unit ends with one buff 3 and three of buff 1.
        yard.Add(2);
        yard.Steps(20);
        foreach (var friend in friends)
            Assert.Equal((1, 3), (friend.BuffController.GetBuffCount(3), friend.BuffController.GetBuffCount(1)));
    }

    [Fact]
    public void ACrowdEntersAHaloInAsManyStepsAsItsBuffsTake()
    {
        string gifts = string.Join(',', Enumerable.Repeat(1, 50));
        var yard = new BuffYard($"{Gift}, {{ buffType: 501, cycleType: 1, radius: 20000, target: 1, haloAddBuffs: [{gifts}] }}");
        BattleMonster[] friends = [.. Enumerable.Range(0, 150).Select(_ => yard.Dummy(11))];
        yard.Add(2);
        yard.Steps(3);
        Assert.All(friends, friend => Assert.Equal(50, friend.BuffController.BuffCount));
    }

    [Fact]
    public void AllUnitsTogetherHaveTwoThousandHalos()
    {
        var yard = new BuffYard("{ buffType: 501, cycleType: 1 }");
        BattleMonster[] owners = [yard.Owner, yard.Caster, yard.Dummy(15)];
        // Tries 2100 buffs, 100 before each of 21 steps, so that a first run goes past the shared
        // limit of 2000.
        int Fill()
        {
            for (int step = 0; step < 21; step++, yard.Steps())
                for (int i = 0; i < 100; i++)
                    BuffControl.TryAddBuff(1, 0, 0, owners[i % 3], owners[i % 3], false, null);
            return owners.Sum(owner => owner.BuffController.BuffCount);
        }

        Assert.Equal(2000, Fill());
        yard.Owner.BuffController.ForceRemoveAllBuffs();
        // Removing the owner's halos must free their room, and the refusals of both runs together
        // may report one error. Fill comes first in the tuple because the errors are read after
        // it.
        Assert.Equal((2000, 1), (Fill(), yard.Arena.Errors.Count));
    }

    [Fact]
    public void AHaloLeavesAloneWhatItsEndedGiftWasReusedFor()
    {
        var yard = new BuffYard("{ duration: 10 }, { cycleType: 1 }, { buffType: 501, cycleType: 1, haloAddBuffs: [1] }");
        var halo = yard.Give(3);
        yard.Steps(3);
        // Buff 1 lasts 10 ms and is over by now. Adding buff 2 only here lets it take the ended
        // gift's place, and finishing the halo must not remove it.
        yard.Add(2);
        halo.ForceFinish();
        Assert.True(yard.Buffs.IsExitIdBuff(2));
    }

    [Fact]
    public void AHaloThatIsEndedByWhatItGivesLeavesNothingBehind()
    {
        var yard = new BuffYard(Gift + ", { buffType: 501, radius: 200000, haloAddBuffs: [1, 1] }");
        // Ends the halo from inside its own giving: the owner dies on the caster's first gift,
        // before the second copy is handed out.
        yard.Caster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnBuffAdd, (_, _) => yard.Owner.ForceKill());
        yard.Add(2);
        yard.Steps(2);
        Assert.True(yard.Owner.IsDead());
        Assert.Equal((0, 0), (yard.Caster.BuffController.BuffCount, yard.Arena.Hero.BuffController.BuffCount));
    }
}
