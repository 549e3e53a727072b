/*
 * Runs scripted battles through BattleDeterminismAssert, which compares headless with displayed
 * runs and one seat with the other, and fails at the first step that differs. The scenarios cover
 * movement, hits and death, and a long fight with many skills. Randomness in the scripts comes
 * from fixed seeds, so a failure can be repeated. Most scenarios also check that something really
 * happened, because idle battles would agree too. The last test injects differences on purpose to
 * show that the comparison notices them.
 */
using Frameward.Game.Tests.Battle;

namespace Frameward.Presentation.Tests.Battle;

public class DeterminismTests
{
    private const int BarklingMonsterId = 1001;

    private static readonly ArenaSetup TwoHeroSetup = new() { Heroes = ["Blade", "Blade"] };

    [Fact]
    public void MovementIsDeterministic() => BattleDeterminismAssert.AssertSameResults(TwoHeroSetup, arena =>
    {
        // The two heroes count towards UnitCount, so monsters fill the rest, spaced one apart from
        // X 10.
        BattleActor[] units = [arena.GetHero(0), arena.GetHero(1), .. Enumerable.Range(0, RandomMovementCommands.UnitCount - 2)
            .Select(i => arena.CreateMonster(BarklingMonsterId, 10 + i))];
        var starts = Array.ConvertAll(units, unit => unit.GetPosition());
        var commands = new RandomMovementCommands(20);
        var states = new HashSet<ACTION_STATE>();
        for (int step = 0; step < 2500; step++)
        {
            commands.ExecuteCommands(step, units);
            arena.RunSteps();
            states.Add(arena.Hero.GetCurActionStateId());
        }
        // Each unit must have left its start, and the hero must have passed through all three
        // states, or the comparison would have covered little movement.
        Assert.All(units, (unit, i) => Assert.NotEqual(starts[i], unit.GetPosition()));
        Assert.Superset(new HashSet<ACTION_STATE> { ACTION_STATE.Idle, ACTION_STATE.Walk, ACTION_STATE.Run }, states);
    });

    [Fact]
    public void HitReactionsAndDeathAreDeterministic() => BattleDeterminismAssert.AssertSameResults(TwoHeroSetup, arena =>
    {
        BattleActor[] units = [arena.GetHero(0), arena.GetHero(1), TestHit.CreateDummy(arena, 10), TestHit.CreateDummy(arena, 12)];
        TestHit[] hits =
        [
            new(150, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 200), (BATTLE_EFFECT_ATTR_TYPE.ForceDist, 300), (BATTLE_EFFECT_ATTR_TYPE.ForceSpeed, 2000)),
            new(150) { Effect = { canFall = true }, HaltFrame = 2 },
            TestHit.CreateLaunchHit(150, 6000, (BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce, 2000)),
        ];
        // Low enough health for this dummy to die from the random hits, which the last assertion
        // requires. It is only ever passed as the second argument of Apply.
        units[3].UnitData.Attr!.SetHp(1000);
        var random = new Random(3);
        for (int i = 0; i < 100; i++)
        {
            hits[random.Next(hits.Length)].Apply(units[random.Next(3)], units[random.Next(4)]);
            // Next(15) gives 0 to 14 steps, so hits may follow each other with no step between
            // them or interrupt a running reaction.
            arena.RunSteps(random.Next(15));
        }
        Assert.True(units[3].IsDead());
    });

    [Fact]
    public void FightWithEverySkillIsDeterministic()
    {
        // Expected and seen timelines, read after the comparison. The scenario replaces both sets
        // when it starts, so what remains comes from its last run alone.
        HashSet<string> timelines = [], playedTimelines = [];
        BattleDeterminismAssert.AssertSameResults(NonLethalFight.PartySetup, arena =>
        {
            (timelines, playedTimelines) = ([], []);
            var brawl = new NonLethalFight(arena, 8);
            // Fight the bosses of the Undercroft and a monster with a charge attack.
            var captain = arena.CreateMonster(1402, 20, -2, isAiEnabled: true);
            arena.CreateMonster(1401, 20, 2, isAiEnabled: true);
            arena.CreateMonster(1004, 0.5f, isAiEnabled: true);
            var elder = arena.CreateMonster(1006, 25); // spawned alone, because its root attack needs some distance
            for (int step = 0; step < 1500; step++)
            {
                // Presses at steps 100, 300, 500 and so on, with the seats taking turns: 100 / 200
                // % 2 is seat 0, 300 / 200 % 2 is seat 1.
                if (step % 200 == 100)
                    arena.SendCommand(step / 200 % 2, new FreeSkillFrame { SkillSlotId = 8, Action = FREE_SKILL_ACTION.Press });
                if (step == 40)
                    elder.FreeSkillBySkillId(30620, 0, null);
                if (step == 100)
                    captain.Agent!.Action_SetCustomField("flood", 1);
                if (step == 700)
                    brawl.Boss.Agent!.Action_ChangeBT("WardenRoused");
                if (step % 20 == 10) // repeated, because the hero often cannot use items
                    arena.SendCommand(0, new UseItemFrame { ConfigId = 1, Count = 1 });
                Step();
            }
            var skills = DataManager.GetContainer<SkillsConfig>();
            timelines.UnionWith(skills.GetDatas().Values
                .Where(row => arena.Scene.GetAllHeros().Any(hero => hero.GetSkill(row.id) != null)).Select(row => row.skillActon).OfType<string>());
            // Create monsters that cast the monster skills not yet used in the fight.
            foreach (var kind in DataManager.GetContainer<MonstersConfig>().GetDatas().Values)
            {
                foreach (int skillId in (int[])[kind.attackSkillID, .. kind.skillIDs ?? []])
                {
                    // Add must come before the Contains check: it records the timeline as expected
                    // even if the fight already played it. It returns false for a repeat, so a
                    // timeline shared by two monster kinds is cast just once.
                    if (skills.GetData(skillId)?.skillActon is not { } timeline || !timelines.Add(timeline) || playedTimelines.Contains(timeline))
                        continue;
                    var caster = arena.CreateMonster(kind.id, 27);
                    // The monster gets 40 steps before its cast, then five more, steps 40 to 44,
                    // in which the timeline can be recorded.
                    for (int step = 0; step < 45; step++)
                    {
                        if (step == 40)
                            caster.FreeSkillBySkillId(skillId, 0, null);
                        Step();
                    }
                }
            }

            void Step()
            {
                brawl.RunStep();
                // Samples the current skill of all actors after each step; OfType drops the nulls
                // of actors that are not casting.
                playedTimelines.UnionWith(arena.Scene.GetAllHeros().Concat<BattleActor>(arena.Scene.GetAllMonster())
                    .Select(actor => actor.SkillController.m_CurFreeSkill?.RealSkillConfig?.skillActon).OfType<string>());
            }
        });
        Assert.NotEmpty(timelines);
        // Except leaves the timelines that never played, so a failure names them.
        Assert.Empty(timelines.Except(playedTimelines));
    }

    /// <summary>
    /// Each case disturbs one thing and expects the report to name the compared pair, the step and
    /// the differing value.
    /// </summary>
    [Theory]
    [InlineData("move", @"headless vs. displayed, step 4: monsters\[1\]\(.*entity -\d+\)\.pos is .\(120000,0,0\). vs. .\(120001,0,0\)")]
    [InlineData("draw", "headless vs. displayed, step 4: BattleRandom.draws is")]
    [InlineData("id", "seat 0 vs. seat 1, step 4: BuffHash is")]
    public void InjectedDesyncIsReported(string difference, string expected)
    {
        var failure = Assert.Throws<Xunit.Sdk.FailException>(() => BattleDeterminismAssert.AssertSameResults(TwoHeroSetup, arena =>
        {
            arena.CreateMonster(BarklingMonsterId, 10);
            var second = arena.CreateMonster(BarklingMonsterId, 12);
            // Three equal steps come first, so the difference must be reported at step 4.
            arena.RunSteps(3);
            // Moves the monster by one raw unit in displayed runs only. X 12 is 120000 raw, so the
            // report shows 120000 against 120001.
            if (difference == "move" && BattleView.IsShown)
                second.SetPosition(second.GetPosition() + new FVector3(1, 0, 0), true);
            if (difference == "draw" && BattleView.IsShown)
                BattleRandom.Random(2);
            // Depends on the seat, not on the display, so this mismatch must appear between seat 0
            // and seat 1.
            if (difference == "id" && !arena.Hero.IsMainActor())
                BattleHashDefine.BuffHash++;
            arena.RunSteps(3);
        }));
        Assert.Matches(expected, failure.Message);
    }
}
