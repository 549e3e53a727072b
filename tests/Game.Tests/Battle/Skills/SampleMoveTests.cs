/*
 * Casts the sample's hero and monster skills in a simulated arena and checks which timelines play
 * and which battle effects land. A test calls Begin first, because Hero reads the arena made
 * there, then places a monster with Dummy and casts through Press or directly on an actor. Watch
 * advances the arena and writes timeline names to _played, while the listeners added by Listen
 * fill _hits. The test of the monsters' warnings casts nothing and compares shapes read from the
 * content files.
 */
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>The sample's moves do what their files promise, when they are played by the buttons.</summary>
public sealed class SampleMoveTests
{
    private const int Barkling = 1001, Puffcap = 1002, Elder = 1006, Warden = 1101;
    private const int Tap = 2, Hold = 30;

    private readonly List<string> _played = [];
    private readonly List<int> _hits = [];
    private Arena _arena = null!;

    private BattleHero Hero => _arena.Hero;

    [Theory]
    [InlineData("Blade", 1, Tap, 4, "Blade_Rush Blade_RushCross", "10201 10202")]
    [InlineData("Blade", 2, Tap, 1.5f, "Blade_Whirl", "10301")]
    [InlineData("Blade", 3, Tap, 1.5f, "Blade_Rise Blade_RiseTop", "10402 10401 10403")]
    [InlineData("Blade", 4, Tap, 2, "Blade_FlameCharge Blade_Flame", "10501")]
    [InlineData("Blade", 4, Hold, 2, "Blade_FlameCharge Blade_FlameFull", "10503")]
    [InlineData("Lamplighter", 1, Tap, 6, "Lamp_Fireflies", "20201")]
    [InlineData("Lamplighter", 2, Tap, 1.7f, "Lamp_Ward", "20302")]
    [InlineData("Lamplighter", 3, Tap, 4.5f, "Lamp_FrostSing Lamp_Frost", "20401")]
    [InlineData("Lamplighter", 4, Tap, 4, "Lamp_Call", "20501 20502")]
    public void AButtonPlaysItsTimelinesAndLandsItsHits(string hero, int slot, int stepsHeld, float distance, string timelines, string hits)
    {
        Begin(hero);
        Dummy(Barkling, distance);
        Press(slot, stepsHeld);
        Watch(Hero, 90);

        Assert.Equal(timelines, string.Join(' ', _played));
        // Except leaves the expected ids that did not land, so further ids, repeats and order do
        // not matter: 10201, 10202, 10202 satisfies "10201 10202".
        Assert.Empty(hits.Split(' ').Select(int.Parse).Except(_hits));
        Assert.Equal(ACTION_STATE.Idle, Hero.GetCurActionStateId());
        Assert.Empty(_arena.Errors);
    }

    [Theory]
    [InlineData("Lamplighter", 3, "Lamp_FrostSing Lamp_Frost")]
    [InlineData("Blade", 4, "Blade_FlameCharge Blade_FlameFull")]
    public void AnAgentLeavesAloneWhatItsPlayerPrepares(string hero, int slot, string timelines)
    {
        Begin(hero);
        Dummy(Barkling, 1.5f);
        _arena.Command(0, new ToggleAIFrame { IsToggle = true });
        Press(slot, Hold);
        Watch(Hero, 5);
        Assert.Equal(timelines, string.Join(' ', _played.Take(2)));
    }

    [Fact]
    public void AnAimedSkillWithoutAHeldButtonFallsWhereItsCursorWouldStart()
    {
        Begin("Lamplighter");
        Dummy(Barkling, 4.5f);
        Hero.FreeSkillBySlotId(3, 0, null);
        Watch(Hero, 60);
        Assert.Contains(20401, _hits);
    }

    [Fact]
    public void ASecondPressAfterTheFlameAwakens()
    {
        Begin("Blade");
        Dummy(Warden, 3);
        Press(4, Tap);
        Watch(Hero, 30);
        Press(4, Tap);
        Watch(Hero, 90);
        Assert.Equal("Blade_Daybreak", _played[^1]);
        Assert.Contains(10702, _hits);
    }

    [Theory]
    [InlineData("Blade")]
    [InlineData("Lamplighter")]
    public void OnePressAtAnyStepOfABlowBringsTheNext(string hero)
    {
        Begin(hero);
        for (int step = 0; step < 10; step++)
        {
            // Emptying the list also makes Watch record the first blow anew, even if it has the
            // name that ended the previous round.
            _played.Clear();
            Press(0, Tap);
            Press(0, 0);
            // Waits one step at a time until the second blow shows, so that step counts from its
            // beginning. The cap of 30 ends the wait if no second blow comes.
            for (int waited = 0; _played.Count < 2 && waited < 30; waited++)
                Watch(Hero, 1);
            Watch(Hero, step);
            Press(0, 0);
            Watch(Hero, 60);
            // The tuple carries step along, so that a failure shows at which step the count was
            // wrong.
            Assert.Equal((step, 3), (step, _played.Count));
        }
    }

    [Theory]
    [InlineData(4, "Warden_Cleave")]
    [InlineData(17, "Warden_Cleave Warden_Parried")]
    public void ADodgeParriesTheCleaveOnlyWhileItGlints(int step, string timelines)
    {
        Begin("Blade");
        var warden = Dummy(Warden, 3);
        warden.FreeSkillBySkillId(31100, 0, null);
        Watch(warden, step);
        _arena.Command(0, new FreeSkillFrame { SkillSlotId = 8, Action = FREE_SKILL_ACTION.Press });
        // Records the warden's timelines and not the hero's. A press 4 steps into the cleave
        // leaves it as it is, and one after 17 steps adds Warden_Parried.
        Watch(warden, 30);
        Assert.Equal(timelines, string.Join(' ', _played));
    }

    [Theory]
    [InlineData(Elder, 30610, 1.5f, "30611 30612")]
    [InlineData(Elder, 30610, 4, "")]
    [InlineData(Puffcap, 30210, 2.3f, "")]
    [InlineData(Puffcap, 30210, 2.7f, "30211")]
    [InlineData(Puffcap, 30210, 5.7f, "30211")]
    [InlineData(Puffcap, 30210, 6.1f, "")]
    public void ThrowsReachWhoStandsOnTheirWarning(int kind, int skill, float distance, string hits)
    {
        Begin("Blade");
        var monster = Dummy(kind, distance);
        Listen(Hero);
        monster.FreeSkillBySkillId(skill, 0, null);
        Watch(monster, 140);
        // Unlike the button test, this compares the whole list in order, so a repeated hit fails,
        // and so does a hit on the monster, which Dummy listens to as well.
        Assert.Equal((hits, ACTION_STATE.Idle), (string.Join(' ', _hits), Hero.GetCurActionStateId()));
    }

    [Fact]
    public void TheBoxesOfAMonsterFillTheWarningBeforeThem()
    {
        Begin("Blade");
        int warned = 0;
        foreach (var row in DataManager.GetContainer<SkillsConfig>().GetDatas().Values.Where(row => row.id is >= 30000 and < 40000))
        {
            var elements = RecordFile.Read<SkillActionDataBase>(Source($"Config/SkillAction/{row.skillActon}.json")).elementList;
            var boxes = elements.OfType<SkillActionAttackBoxItem>().SelectMany(element => element.attackBoxes)
                .Where(box => box.Value.targetType != AttackBoxTargetType.TagList).ToList();
            if (boxes.Count == 0)
                continue;
            var warnings = elements.OfType<SkillActionEffectItem>().Where(effect => effect.path!.StartsWith("Warn/")).ToList();
            Assert.True(warnings.Count == 1, $"{row.skillActon} has {warnings.Count} effects of Warn/, and not one");
            var warning = warnings[0];
            var mark = JObject.Parse(Source($"Effect/{warning.path}.effect.json"))["parts"]![0]!;
            float size = (float)mark["mark"]![0]!, x = warning.position[0];
            // A mark with a width starts at x and runs ahead by size; one without it reaches size
            // to both sides of x. With x 1 and size 3 that gives 1 to 4, or -2 to 4 with a depth
            // of 6.
            var (near, far, depth) = mark["width"] is { } width ? (x, x + size, (float)width[0]!) : (x - size, x + size, 2 * size);
            // Movement that starts with or after the warning carries the boxes forward, so its sum
            // is added ahead but not behind.
            float dash = elements.OfType<SkillActionPropModifyItem>().Where(move => move.startFrame >= warning.startFrame).Sum(move => move.propValue);

            Assert.True(boxes.Min(box => box.Key) - warning.startFrame > 12,
                $"{row.skillActon}: the first box comes {boxes.Min(box => box.Key) - warning.startFrame} frames after the warning, and not 13 or more");
            // Offset is the middle of a box, so half of Size leads to its edge. A positive excess
            // means the boxes stick out of the warning: 0.01 is allowed, and 0.25 the other way.
            Compare("behind", near - boxes.Min(box => box.Value.Offset[0] - box.Value.Size[0] / 2), -0.25f, 0.01f);
            Compare("ahead", boxes.Max(box => box.Value.Offset[0] + box.Value.Size[0] / 2) + dash - far, -0.25f, 0.01f);
            // The tolerance grows with the warning: for a depth of 4 the boxes may measure 3.6 to
            // 4.04.
            Compare("in depth", boxes.Max(box => box.Value.Size[2]) - depth, -0.1f * depth, 0.01f * depth);

            void Compare(string side, float excess, float least, float most) => Assert.True(excess >= least && excess <= most,
                $"{row.skillActon}: {side} its boxes are {MathF.Abs(excess):0.00} {(excess > 0 ? "larger" : "smaller")} than {warning.path}");
            warned++;
        }
        // Keeps the test from passing when the filters above leave hardly any skill to compare.
        Assert.True(warned > 10);
    }

    private static string Source(string path) => File.ReadAllText($"{ContentPackage.FindSources()}/{path}");

    private void Begin(string hero)
    {
        _arena = new Arena(new ArenaSetup { Heroes = [hero] });
        _arena.Steps(30);
    }

    private BattleMonster Dummy(int kind, float distance)
    {
        var monster = _arena.Monster(kind, Hero.GetPosition().fx + distance);
        Punch.SetMaxHp(monster, 100_000);
        _arena.StepsUntil(() => monster.GetCurActionStateId() == ACTION_STATE.Idle);
        Listen(monster);
        return monster;
    }

    private void Listen(BattleActor victim) =>
        victim.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, args) => _hits.Add(args[0].As<AttackInfo>()!.BattleEffectId));

    /// <summary>
    /// The hold is watched too, so timelines that start before the release are recorded. With 0
    /// steps, press and release are sent with no step between them.
    /// </summary>
    private void Press(int slot, int steps)
    {
        _arena.Command(0, new FreeSkillFrame { SkillSlotId = slot, Action = FREE_SKILL_ACTION.Press });
        Watch(Hero, steps);
        _arena.Command(0, new FreeSkillFrame { SkillSlotId = slot, Action = FREE_SKILL_ACTION.Up });
    }

    private void Watch(BattleActor caster, int steps)
    {
        for (int step = 0; step < steps; step++)
        {
            _arena.Steps();
            // Skips an empty name and the name recorded last, so a timeline counts once however
            // long it plays. The same timeline twice in a row, even with a pause between, also
            // gives one entry.
            if (caster.SkillController.GetSkillActionName() is { Length: > 0 } name && name != _played.LastOrDefault())
                _played.Add(name);
        }
    }
}
