/*
 * Tests auras, which are buffs of type 501 or 502 that give the buffs in haloAddBuffs to units
 * within their radius. BuffFixture numbers the configured buffs from 1 in the order of the JSON,
 * and the haloAddBuffs lists refer to these numbers. A test adds an aura to a unit, runs steps so
 * that it finds its targets, and then reads the buff controllers of those targets. Distances are
 * in ten-thousandths of a unit, so a radius of 20000 reaches 2 units.
 */
using static Frameward.Game.Tests.Battle.Buffs.BuffFixture;

namespace Frameward.Game.Tests.Battle.Buffs;

public class AuraTests
{
    /// <summary>
    /// With cycleType 1 the buff does not run out by itself, so its disappearance in a test is the
    /// work of the aura.
    /// </summary>
    private const string AppliedBuffJson = "{ cycleType: 1 }";

    [Fact]
    public void AuraAppliesBuffOnlyWithinRadius()
    {
        var fixture = new BuffFixture(AppliedBuffJson + ", { buffType: 501, cycleType: 1, radius: 20000, target: 2, haloAddBuffs: [1] }");
        var target = fixture.CreateDummy(12);
        var ownerEvents = RecordEvents(
            fixture.Owner, BATTLE_UNIT_EVENT.OnLuaUnitEnterHalo, BATTLE_UNIT_EVENT.OnLuaUnitExitHalo, BATTLE_UNIT_EVENT.BuffDisableInformHalo);
        var targetEvents = RecordEvents(target, BATTLE_UNIT_EVENT.OnLuaEnterHalo, BATTLE_UNIT_EVENT.OnLuaExitHalo);
        int aura = fixture.AddBuff(2);
        fixture.RunSteps(2);
        // With target 2 the owner does not receive its own buff. With target 1, as used further
        // below, it does.
        Assert.Equal((1, false), (target.BuffController.BuffCount, fixture.Buffs.IsExitIdBuff(1)));

        // The target stood exactly on the radius at 120000 and was inside. One ten-thousandth more
        // puts it outside.
        target.SetPosition(new FVector3(120001, 0, 0), true);
        fixture.RunSteps();
        Assert.Equal((0, false), (target.BuffController.BuffCount, fixture.Buffs.IsUnitInHalo(target.EntityIndex, aura)));
        Assert.Equal(["OnLuaUnitEnterHalo", "OnLuaUnitExitHalo", "BuffDisableInformHalo"], ownerEvents);

        target.SetPosition(new FVector3(110000, 0, 0), true);
        fixture.RunSteps();
        // The death of the owner must take the buff away at once, since no step runs before the
        // check.
        fixture.Owner.ForceKill();
        Assert.False(target.BuffController.IsExitIdBuff(1));
        Assert.Equal(["OnLuaEnterHalo", "OnLuaExitHalo", "OnLuaEnterHalo", "OnLuaExitHalo"], targetEvents);
    }

    /// <summary>
    /// With steps of 32 ms, FixTime enters after 32 steps (1024 of 1000 ms) and leaves after 16
    /// (512 of 500 ms). ValueChange gains 2 per ms, so 16 steps reach 1024 of 1000; leaving at 4
    /// per ms takes 4 steps, 512 of 500.
    /// </summary>
    [Theory]
    [InlineData(HaloTriggerType.FixTime, 32, 16, false)]
    [InlineData(HaloTriggerType.ValueChange, 16, 4, true)]
    public void AuraAppliesEntryAndExitDelays(HaloTriggerType type, int enterSteps, int exitSteps, bool keepsBuff)
    {
        var fixture = new BuffFixture(AppliedBuffJson + $$"""
            , { buffType: 501, cycleType: 1, radius: 20000, haloAddBuffs: [1], haloEnterType: {{(int)type}}, haloExitType: {{(int)type}},
                haloEnterMaxNum: 1000, haloEnterNumChange: 2, haloExitFixTime: 500, haloExitNumChange: 4 }
            """);
        var target = fixture.CreateDummy(11);
        int aura = fixture.AddBuff(2);
        (bool, bool) GetStateAfter(int steps)
        {
            fixture.RunSteps(steps);
            return (fixture.Buffs.IsUnitInHalo(target.EntityIndex, aura), target.BuffController.IsExitIdBuff(1));
        }

        // The unit counts as inside from the start of the delay, but it gets the buff only at the
        // end. While leaving, both stay until the delay is over.
        Assert.Equal((true, false), GetStateAfter(enterSteps - 1));
        Assert.Equal((true, true), GetStateAfter(1));
        target.SetPosition(new FVector3(15f, 0, 0), true);
        Assert.Equal((true, true), GetStateAfter(exitSteps - 1));
        // After a ValueChange exit the unit keeps the buff although it is no longer in the aura.
        Assert.Equal((false, keepsBuff), GetStateAfter(1));
    }

    [Theory]
    [InlineData(HaloTriggerType.Direct)]
    [InlineData(HaloTriggerType.FixTime)]
    public void SpreadingAurasAddEachAuraOncePerUnit(HaloTriggerType type)
    {
        string rangeFields = $"cycleType: 1, radius: 15000, target: 1, haloEnterType: {(int)type}";
        var fixture = new BuffFixture(
            $"{{ buffType: 501, {rangeFields}, haloAddBuffs: [1, 2, 3] }}, {{ buffType: 502, {rangeFields}, haloAddBuffs: [1] }}, {AppliedBuffJson}");
        // The last ally is out of range of the owner's aura. Only the aura of another ally can reach it.
        BattleMonster[] friends = [fixture.Owner, fixture.CreateDummy(10.5f), fixture.CreateDummy(11), fixture.CreateDummy(12.4f)];
        fixture.AddBuff(1);
        fixture.RunSteps(20);
        // The radius is 1.5. The ally at 11 has the others at distances 1, 0.5 and 1.4, so it
        // collects four buffs, while the one at 12.4 reaches only itself and the ally at 11.
        int[] otherBuffCounts = [3, 3, 4, 2]; // one for each ally in range, including the unit itself
        Assert.Equal(otherBuffCounts.Select(count => (1, 1, count)), friends.Select(friend =>
            (friend.BuffController.GetBuffCount(1), friend.BuffController.GetBuffCount(2), friend.BuffController.GetBuffCount(3))));
    }

    [Fact]
    public void AuraBuffsFromDifferentOwnersStack()
    {
        var fixture = new BuffFixture(AppliedBuffJson + ", { buffType: 501, cycleType: 1, radius: 20000, target: 1, haloAddBuffs: [3] }"
            + ", { buffType: 502, cycleType: 1, radius: 20000, target: 1, haloAddBuffs: [1] }");
        BattleMonster[] friends = [fixture.Owner, fixture.CreateDummy(10.5f), fixture.CreateDummy(11)];
        fixture.AddBuff(2);
        fixture.RunSteps(20);
        // The first aura gives each ally one copy of the second aura. These three auras then each
        // add buff 1 to everyone, which makes three per ally.
        foreach (var friend in friends)
            Assert.Equal((1, 3), (friend.BuffController.GetBuffCount(3), friend.BuffController.GetBuffCount(1)));
    }

    [Fact]
    public void LargeGroupReceivesAllAuraBuffs()
    {
        // The same id is listed 50 times and must be added 50 times per unit, 150 * 50 = 7500
        // buffs altogether, without being cut off by a limit.
        string buffIds = string.Join(',', Enumerable.Repeat(1, 50));
        var fixture = new BuffFixture($"{AppliedBuffJson}, {{ buffType: 501, cycleType: 1, radius: 20000, target: 1, haloAddBuffs: [{buffIds}] }}");
        BattleMonster[] friends = [.. Enumerable.Range(0, 150).Select(_ => fixture.CreateDummy(11))];
        fixture.AddBuff(2);
        fixture.RunSteps(3);
        Assert.All(friends, friend => Assert.Equal(50, friend.BuffController.BuffCount));
    }

    [Fact]
    public void TotalAuraCountIsLimited()
    {
        var fixture = new BuffFixture("{ buffType: 501, cycleType: 1 }");
        BattleMonster[] owners = [fixture.Owner, fixture.Caster, fixture.CreateDummy(15)];
        int AddAuras()
        {
            // 21 rounds of 100 offers make 2100, spread over three units so that none reaches the
            // limit of 1000 buffs per unit. Only the total for auras can stop them at 2000.
            for (int step = 0; step < 21; step++, fixture.RunSteps())
                for (int i = 0; i < 100; i++)
                    BuffControl.TryAddBuff(1, 0, 0, owners[i % 3], owners[i % 3], false, null);
            return owners.Sum(owner => owner.BuffController.BuffCount);
        }

        Assert.Equal(2000, AddAuras());
        // Removing the auras of one unit must free their share of the total, so the second run can
        // fill it up again. Reaching the limit twice still reports a single error.
        fixture.Owner.BuffController.ForceRemoveAllBuffs();
        Assert.Equal((2000, 1), (AddAuras(), fixture.Arena.Errors.Count));
    }

    [Fact]
    public void EndingAuraDoesNotRemoveReusedBuffInstance()
    {
        var fixture = new BuffFixture("{ duration: 10 }, { cycleType: 1 }, { buffType: 501, cycleType: 1, haloAddBuffs: [1] }");
        var aura = fixture.AddAndGetBuff(3);
        // Buff 1 lasts 10 ms and has already ended after these steps, so its instance can be
        // reused for buff 2. The aura must not remove buff 2 through an old reference.
        fixture.RunSteps(3);
        fixture.AddBuff(2);
        aura.ForceFinish();
        Assert.True(fixture.Buffs.IsExitIdBuff(2));
    }

    [Fact]
    public void AuraBuffsAreRemovedIfOwnerDiesWhileAddingThem()
    {
        var fixture = new BuffFixture(AppliedBuffJson + ", { buffType: 501, radius: 200000, haloAddBuffs: [1, 1] }");
        // The owner dies inside the loop that hands out the buffs, with a second buff still to
        // come and another unit in range. Neither may keep anything.
        fixture.Caster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnBuffAdd, (_, _) => fixture.Owner.ForceKill());
        fixture.AddBuff(2);
        fixture.RunSteps(2);
        Assert.True(fixture.Owner.IsDead());
        Assert.Equal((0, 0), (fixture.Caster.BuffController.BuffCount, fixture.Arena.Hero.BuffController.BuffCount));
    }
}
