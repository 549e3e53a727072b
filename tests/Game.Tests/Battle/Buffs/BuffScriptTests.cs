/*
 * Checks when buffs, marks and runes start and stop their Lua scripts, and which arguments the
 * scripts receive. The tests build a BuffFixture, which supplies the Probe script, then call
 * CreateLua, and only then add buffs or marks. Probe reports its start and end through note, and
 * TakeRecordedCalls returns these reports as one text and empties the record, so each comparison
 * covers only what happened since the previous one. Some tests replace Probe's functions with
 * DoString to watch or disturb a certain moment.
 */
namespace Frameward.Game.Tests.Battle.Buffs;

public class BuffScriptTests
{
    private readonly TestScriptHost _host = new SceneObject("Application").Add<TestScriptHost>();

    [Fact]
    public void BuffsMarksAndRunesStartScripts()
    {
        // The id 0 starts no script: only 101 is reported.
        var fixture = new BuffFixture("{ duration: 50, pandoraIds: [0, 101] }");
        _host.CreateLua();
        int hash = fixture.AddBuff(1);
        fixture.RunSteps(2);
        // After the script configuration 101 come the buff id, the buff hash, the caster's entity
        // index, the duration 50 and a 0.
        Assert.Equal($"open 101 1 {hash} {fixture.Caster.EntityIndex} 50 0, close", _host.TakeRecordedCalls());

        fixture.Owner.MarkControl.AddMark(8, 5, 0);
        // Four runes reach the entry with num 4, so script 102 starts. The entry with num 2 and
        // script 101 is not started as well.
        fixture.Owner.RuneControl.TryCreateRune((int)RUNE_TYPE.AttrFire, 4);
        fixture.Owner.RuneControl.ExpendRuneByExpendId(1, 20, 30);
        Assert.Equal("open 101 5 8, open 102 20 30", _host.TakeRecordedCalls());
    }

    /// <summary>A script often adds the mark in response to the lethal hit.</summary>
    [Fact]
    public void MarkOnDeadUnitCountsAndStartsItsScript()
    {
        var owner = new BuffFixture().Owner;
        _host.CreateLua();
        owner.ForceKill();
        owner.MarkControl.AddMark(8, 5, 0);
        Assert.Equal((1, "open 101 5 8"), (owner.MarkControl.GetMarkNumById(8), _host.TakeRecordedCalls()));
    }

    /// <summary>Adds 1200 stacks of a buff in one logic step. Starting a script for each stack would exceed the cost limit for one step.</summary>
    [Fact]
    public void OnlyFirstStackStartsScript()
    {
        const BUFF_TYPE type = BUFF_TYPE.EquipMinBuff;
        var fixture = new BuffFixture("{ buffType: 51, pandoraIds: [101] }",
            new BuffFixture.StackingRule(type, type, BUFF_ADDITION_STATUS.Overlay, (int)BUFF_OVERLAY_TYPE.NewTime));
        _host.CreateLua();
        int hash = fixture.AddBuff(1);
        // No step runs between the additions, so all of them fall into the same logic step and
        // share its cost limit.
        for (int i = 0; i < 1200; i++)
            fixture.AddBuff(1);
        // The hash is that of the first addition, and there is no close: later stacks neither
        // start a script nor restart the running one.
        Assert.Equal($"open 101 1 {hash} {fixture.Caster.EntityIndex} 1000 0", _host.TakeRecordedCalls());
        Assert.Empty(fixture.Arena.Errors);
    }

    [Fact]
    public void BuffThatIsAddedAgainRestartsItsScript()
    {
        var fixture = new BuffFixture("{ pandoraIds: [101] }");
        _host.CreateLua();
        // Only one instance of the script may run at a time, so the old one has to be closed
        // before the new one can open.
        DataManager.GetContainer<BattlePandoraScriptsConfig>().GetData(1)!.limitNum = 1;
        int caster = fixture.Caster.EntityIndex, oldHash = fixture.AddBuff(1);
        // The buff is removed and added again without a step in between, so both changes are
        // pending at the same time.
        PandoraSystem.RemoveBuffWithId(fixture.Owner.EntityIndex, 1);
        int newHash = fixture.AddBuff(1);
        fixture.RunSteps(2);
        Assert.Equal($"open 101 1 {oldHash} {caster} 1000 0, close, open 101 1 {newHash} {caster} 1000 0", _host.TakeRecordedCalls());
    }

    [Fact]
    public void ScriptCanEndItsBuffInStart()
    {
        var fixture = new BuffFixture("{ pandoraIds: [101] }");
        var lua = _host.CreateLua();
        fixture.AddBuff(1); // loads the script
        // Probe has to be loaded by now: loading it later would overwrite the OnInit that is
        // defined next.
        fixture.Buffs.ForceRemoveAllBuffs();
        // Lua counts from 1, so args[2] is the buff hash. The script first checks that its buff
        // can already be found, then ends it while the buff is still being added.
        lua.DoString("""
            function Probe:OnInit(owner, uid, scriptId, configId, args)
              note(PandoraSystem.HashBuffWithHash(owner, args[2]))
              PandoraSystem.SetUnitBuffDeadWithHash(owner, args[2])
            end
            """);
        // Discards the reports of the first buff.
        _host.TakeRecordedCalls();
        fixture.AddBuff(1);
        // No step is run, so the script has been closed and the buff removed by the time AddBuff
        // returns.
        Assert.Equal(("true, close", 0), (_host.TakeRecordedCalls(), fixture.Buffs.BuffCount));
    }

    [Theory]
    [InlineData("loses its HP", true)]
    [InlineData("is killed at the end of its lifetime", true)]
    [InlineData("loses the buff", false)]
    [InlineData("is disposed", false)]
    public void ScriptEndReportsWhetherOwnerDies(string whatHappens, bool isDying)
    {
        var fixture = new BuffFixture("{ pandoraIds: [101] }");
        var lua = _host.CreateLua();
        fixture.AddBuff(1);
        // The running instance finds its methods through __index in Probe, so the new OnDispose
        // also applies to the script that is already open.
        lua.DoString("function Probe:OnDispose(isDying) note('isDying', isDying) end");
        _host.TakeRecordedCalls();
        switch (whatHappens)
        {
            case "loses its HP":
                fixture.ChangeHp(-BuffFixture.MaxHp);
                break;
            case "is killed at the end of its lifetime":
                fixture.Owner.Dead(false);
                break;
            case "loses the buff":
                fixture.Buffs.RemoveBuffWithIds([1]);
                // Removing a buff ends its script during the following steps, whereas the other
                // cases report the end at once.
                fixture.RunSteps(2);
                break;
            default:
                fixture.Arena.LeaveBattle();
                break;
        }
        Assert.Equal($"isDying {(isDying ? "true" : "false")}", _host.TakeRecordedCalls());
    }

    [Fact]
    public void ScriptsReceiveBuffIconEvents()
    {
        const BUFF_TYPE type = BUFF_TYPE.EquipMinBuff;
        var fixture = new BuffFixture(
            "{ buffType: 51, duration: 2000, equipIcon: 'Ring' }, { buffType: 51, duration: 3000 }",
            new BuffFixture.StackingRule(type, type, BUFF_ADDITION_STATUS.Overlay, (int)BUFF_OVERLAY_TYPE.NewTime));
        // Replaces the bridge function through which events are sent to scripts. It keeps events
        // with "Buff" in their name, and sub(12) cuts off the first 11 characters.
        _host.CreateLua().DoString("""
            function CsharpBridge.SendLogicEventWithArgs(name, role, id)
              if name:find("Buff") then note(name:sub(12), role, id) end
            end
            """);
        BuffControl.TryAddBuff(1, 0, 0, null, fixture.Arena.Hero, false, null);
        BuffControl.TryAddBuff(2, 0, 0, null, fixture.Arena.Hero, false, null);
        fixture.RunSteps(7);
        // Buff 2 is stacked onto buff 1, so its addition is reported with id 1 too.
        Assert.Equal("AddBuff 10001 1, BuffIconStop 10001 1, AddBuff 10001 1", _host.TakeRecordedCalls());
        // Together with the 7 steps above, this outlasts the longer duration of 3000, so both
        // removals are included.
        fixture.RunSteps(90);
        Assert.Equal("BuffIconPlay 10001 1, RemoveBuff 10001 1, RemoveBuff 10001 1", _host.TakeRecordedCalls());
    }
}
