using static Frameward.Game.Tests.Battle.Skills.Stage;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class AttackBoxTests
{
    private readonly Stage _stage = new();

    /// <summary>The hero stands at 5. Dummies: 0 far ahead, 1 behind, 2 and 3 near ahead, 4 beside these but outside the box.</summary>
    [Theory]
    [InlineData("", false, new[] { 0, 2, 3 })]
    [InlineData("", true, new[] { 1 })]
    [InlineData("attackNum: 2, sortType: 'PlaneDistanceNearToFar'", false, new[] { 3, 2 })]
    [InlineData("attackNum: 1, sortType: 'HpLowToHigh'", false, new[] { 0 })]
    [InlineData("targetType: 'Hero'", false, new int[0])]
    [InlineData("isSubCheck: true, subCheckRange: 40000", false, new[] { 0, 2, 3, 4 })]
    public void ABoxHitsWhomItsRulesChoose(string rules, bool facesLeft, int[] expected)
    {
        _stage.Timeline("T", 5, 5, Box(0, rules)).Skill(A, timeline: "T");
        BattleUnit[] dummies = [_stage.Dummy(14), _stage.Dummy(2), _stage.Dummy(8), _stage.Dummy(7), _stage.Dummy(8, 3.5f)];
        int misses = 0;
        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.AttackBoxHitEmpty, (_, _) => misses++);
        if (facesLeft)
            _stage.Hero.ChangeFaceDirection();
        _stage.Press(_stage.Slot(A));
        _stage.StepToFrame(0);

        Assert.Equal(expected, _stage.Player.m_HurtTargetList.Select(unit => Array.IndexOf(dummies, unit)));
        Assert.Equal(expected.Length == 0 ? 1 : 0, misses);
    }

    /// <summary>Else its strength would grow with the square of the party.</summary>
    [Fact]
    public void AHealThatSplashesReachesEachFriendOnce()
    {
        const int Heal = 20301;
        _stage.Timeline("T", 5, 5, Box(0, $"EffectID: {Heal}, isSubCheck: true, subCheckRange: 40000")).Skill(A, timeline: "T");
        foreach (float x in (float[])[6, 7, 8])
            _stage.Dummy(x).SetCamp(_stage.Hero.Camp);
        var healed = new List<int>();
        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaNotDamageAttackHit, (_, args) => healed.Add(args[0].Int));
        _stage.Press(_stage.Slot(A));
        _stage.StepToFrame(0);

        Assert.Equal(4, healed.Count);
        Assert.Distinct(healed);
    }

    [Fact]
    public void AGroupHitsAUnitOnceInAPlayAndNotWhileItCannotBeHit()
    {
        const string Group = "isGroup: true, GroupId: 7";
        _stage.Timeline("T", 5, 5, $"{Box(0, Group)}, {Box(1, Group)}, {Box(2, Group)}").Skill(A, timeline: "T");
        var dummy = _stage.Dummy(7);
        var slot = _stage.Slot(A);

        dummy.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, false);
        _stage.Press(slot);
        Assert.Equal(0, HitsOn(0));
        dummy.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, true);
        Assert.Equal((1, 0), (HitsOn(1), HitsOn(2)));

        _stage.Arena.Steps(10);
        _stage.Press(slot);
        Assert.Equal(1, HitsOn(0));
    }

    [Fact]
    public void ALaterBoxFindsVictimsAndTheirPlaceByTags()
    {
        string marks = Box(0, "attackNum: 1, isSetGrabTag: true, grabTag: 'Prey', isSetTagPos: true, tagPos: 'Spot'");
        _stage.Timeline("T", 5, 5, $"{marks}, {Box(1, "targetType: 'TagList', attackTag: 'PREY'")}, {Box(2, "isBaseByTag: true, boxTag: 'spot'")}");
        _stage.Skill(A, timeline: "T");
        BattleUnit first = _stage.Dummy(12), near = _stage.Dummy(7), far = _stage.Dummy(20);
        _stage.Press(_stage.Slot(A));

        _stage.StepToFrame(1);
        Assert.Equal([first], _stage.Player.m_HurtTargetList);
        _stage.StepToFrame(2);
        Assert.Equal([first, far], _stage.Player.m_HurtTargetList);
        Assert.DoesNotContain(near, _stage.Player.m_HurtTargetList);
    }

    [Fact]
    public void AHitThatBreaksItsOwnSkillSparesTheRest()
    {
        _stage.Timeline("T", 5, 5, $"{Box(0)}, {Box(0)}").Skill(A, timeline: "T");
        BattleMonster first = _stage.Dummy(7), second = _stage.Dummy(8);
        first.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaEnterActionState, (_, args) =>
        {
            if (args[0].Int == (int)ACTION_STATE.Hurt)
                _stage.Player.ForceBreak();
        });
        _stage.Press(_stage.Slot(A));
        _stage.Arena.Steps(20);

        Assert.True(first.Attr.HP < first.Attr.GetMaxHp());
        Assert.Equal(second.Attr.GetMaxHp(), second.Attr.HP);
        _stage.AssertAtRest();
    }

    [Theory]
    [InlineData(14, 1, true)]
    [InlineData(17, 1, false)]
    [InlineData(14, -1, false)]
    [InlineData(2, -1, true)]
    public void TheRangeOfASkillIsThatOfItsBoxes(float targetX, int facing, bool expected)
    {
        var skill = _stage.Timeline("T", 5, 5, Box(3)).Skill(A, timeline: "T").Slot(A).GetAllSkills()[0];
        Assert.Equal(expected, skill.IsInSkillRange(_stage.Hero.GetPosition(), facing, _stage.Dummy(targetX).GetWorldHurtBox()));
    }

    [Fact]
    public void ARecordComesBackFromThePoolAsNew()
    {
        var skill = _stage.Skill(A).Slot(A).GetAllSkills()[0];
        var hit = AttackInfoFactory.TrajectoryAttack(_stage.Hero, _stage.Dummy(7), null, skill, Blow, 3, 4)!;
        Assert.Equal((A + 1, skill.m_HashCode, 3L), (hit.SkillId, hit.SkillHash, hit.ExtraFinalDamage));
        foreach (var field in typeof(AttackInfo).GetFields().Where(field => field.FieldType.IsPrimitive || field.FieldType.IsEnum))
            field.SetValue(hit, field.FieldType.IsEnum ? Enum.ToObject(field.FieldType, 1) : Convert.ChangeType(1, field.FieldType));
        AttackInfoFactory.ReleaseAttack(hit);

        Assert.Same(hit, AttackInfoFactory.CreateAttackInfo());
        Assert.All(typeof(AttackInfo).GetFields(), field => Assert.Equal(field.GetValue(new AttackInfo()), field.GetValue(hit)));
        Assert.Null(AttackInfoFactory.BuffAttack(_stage.Hero, _stage.Hero, null, 0, 77));
        Assert.Equal(["BattleEffectConfig is not exist! effectId: 77"], _stage.Arena.Errors);
    }

    private int HitsOn(int frame)
    {
        _stage.StepToFrame(frame);
        return _stage.Player.m_HurtTargetList.Count;
    }
}
