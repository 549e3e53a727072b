namespace Frameward.Game.Tests.Battle.Buffs;

public class BuffScriptTests
{
    private readonly ScriptHost _host = new SceneObject("Application").Add<ScriptHost>();

    [Fact]
    public void BuffsMarksAndRunesOpenTheirScripts()
    {
        var yard = new BuffYard("{ duration: 50, pandoraIds: [0, 101] }");
        _host.OpenLua();
        int hash = yard.Add(1);
        yard.Steps(2);
        Assert.Equal($"open 101 1 {hash} {yard.Caster.EntityIndex} 50 0, close", _host.Notes());

        yard.Owner.MarkControl.AddMark(8, 5, 0);
        yard.Owner.RuneControl.TryCreateRune((int)RUNE_TYPE.AttrFire, 4);
        yard.Owner.RuneControl.ExpendRuneByExpendId(1, 20, 30);
        Assert.Equal("open 101 5 8, open 102 20 30", _host.Notes());
    }

    /// <summary>A blow gives its layer to a whole crowd in one step.</summary>
    [Fact]
    public void OnlyTheFirstOfManyLayersOpensAScriptAndCountsAsOne()
    {
        const BUFF_TYPE type = BUFF_TYPE.EquipMinBuff;
        var yard = new BuffYard("{ buffType: 51, pandoraIds: [101] }", new BuffYard.Rule(type, type, BUFF_ADDITION_STATUS.Overlay, (int)BUFF_OVERLAY_TYPE.NewTime));
        _host.OpenLua();
        int hash = yard.Add(1);
        for (int i = 0; i < 1200; i++)
            yard.Add(1);
        Assert.Equal($"open 101 1 {hash} {yard.Caster.EntityIndex} 1000 0", _host.Notes());
        Assert.Empty(yard.Arena.Errors);
    }

    [Fact]
    public void TheInterfaceHearsOfEveryLayerOfTheOwnHerosIconAndWhenItShouldBlink()
    {
        const BUFF_TYPE type = BUFF_TYPE.EquipMinBuff;
        var yard = new BuffYard(
            "{ buffType: 51, duration: 2000, equipIcon: 'Ring' }, { buffType: 51, duration: 3000 }",
            new BuffYard.Rule(type, type, BUFF_ADDITION_STATUS.Overlay, (int)BUFF_OVERLAY_TYPE.NewTime));
        _host.OpenLua().DoString("""
            function CsharpBridge.SendLogicEventWithArgs(name, role, id)
              if name:find("Buff") then note(name:sub(12), role, id) end
            end
            """);
        BuffControl.TryAddBuff(1, 0, 0, null, yard.Arena.Hero, false, null);
        BuffControl.TryAddBuff(2, 0, 0, null, yard.Arena.Hero, false, null);
        yard.Steps(7);
        Assert.Equal("AddBuff 10001 1, BuffIconStop 10001 1, AddBuff 10001 1", _host.Notes());
        yard.Steps(90);
        Assert.Equal("BuffIconPlay 10001 1, RemoveBuff 10001 1, RemoveBuff 10001 1", _host.Notes());
    }
}
