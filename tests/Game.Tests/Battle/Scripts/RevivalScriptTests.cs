/*
 * Checks how long Lua scripts live when their unit dies and is revived, for heroes and monsters,
 * by item, by direct call or by a script itself. Each test calls StartBattle, which registers one
 * Probe script under three ids and builds the arena, and then causes deaths and revivals. Probe
 * records its calls and lowers the maximum HP while it runs, so a script that ends too early, too
 * late or twice changes the recorded text or the HP. Some tests replace Probe's functions in the
 * running Lua state to call RebirthUnit at a particular moment.
 */
using Frameward.Game.Tests.Battle.Slots;

namespace Frameward.Game.Tests.Battle.Scripts;

/// <summary>Tests which scripts of a unit continue to run after the unit is revived.</summary>
public sealed class RevivalScriptTests
{
    private const int OldScriptId = 9001, NewScriptId = 9002, LastStandScriptId = 9003, ReviveCoinItemId = 2, BarklingMonsterId = 1001;

    private Arena _arena = null!;

    private BattleHero Hero => _arena.Hero;

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the item has no target, and the hero is revived afterwards
    public void ReviveCoinScriptStartsAfterRevival(bool usesItemOnSelf)
    {
        StartBattle();
        int maxHp = Hero.Attr.GetMaxHp();
        Hero.ForceKill();
        UseReviveCoin(usesItemOnSelf ? Hero : null);
        if (!usesItemOnSelf)
        {
            // Without a target the item revives nobody, and its script is held back while the user
            // is dead. The empty record proves that OnInit has not run.
            Assert.Equal(("", true), (TakeRecordedCalls(), Hero.IsDead()));
            Hero.Rebirth();
        }
        // Current and maximum HP are equal because the script's 50 percent reduction applies
        // before the hero is healed: from a maximum of 600, both become 300.
        Assert.Equal(("init new, reborn new", maxHp / 2, maxHp / 2), (TakeRecordedCalls(), Hero.Attr.HP, Hero.Attr.GetMaxHp()));

        Hero.ForceKill();
        Hero.Rebirth();
        // TakeRecordedCalls also clears the record, so this text covers only the second death. A
        // second "init new" here would mean that the item's script had started again.
        Assert.Equal(("end new", maxHp), (TakeRecordedCalls(), Hero.Attr.GetMaxHp()));
        Assert.Empty(_arena.Errors);
    }

    /// <summary>
    /// In seat 0 the dead hero is the item's user, so the script never starts. In seat 1 the user
    /// is alive, so the script starts at once and must end when the revival is rejected.
    /// </summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "init new, end new")] // a living hero that revives an ally receives the effect immediately
    public void RejectedReviveCoinLeavesNoScriptRunning(int deadSeat, string notes)
    {
        StartBattle();
        _arena.GetHero(deadSeat).ForceKill();
        UseReviveCoin(null);
        // Must follow the use of the item: the limit is meant to reject the reborn command, not to
        // stop the item from being used.
        BattleMain.Instance.GetLevelConfig()!.maxReborn = 0;
        _arena.SendCommand(0, new PlayerRebornFrame { TargetUid = _arena.GetHero(deadSeat).GetUid() });
        _arena.RunSteps(2);
        // Reviving the hero directly would start a script that was still pending, so the expected
        // text also proves that nothing is left over.
        _arena.GetHero(deadSeat).Rebirth();
        Assert.Equal(notes, TakeRecordedCalls());
    }

    [Fact]
    public void RefundingReviveCoinEndsItsScript()
    {
        StartBattle();
        int coins = Hero.GetItem(ReviveCoinItemId)!.Count;
        Hero.ForceKill();
        UseReviveCoin(null);
        Hero.Rebirth(); // a rebirth paid for by an ally is executed first
        _arena.SendCommand(0, new PlayerRebornFrame { TargetUid = Hero.GetUid() });
        _arena.RunSteps(2);
        // The coin count equals the value read before the item was used, so the refund and the end
        // of the script are checked together.
        Assert.Equal(("init new, reborn new, end new", coins), (TakeRecordedCalls(), Hero.GetItem(ReviveCoinItemId)!.Count));
    }

    // A script can start on a dead hero, for example in response to the lethal hit.
    [Fact]
    public void ScriptStartedOnDeadHeroEndsAtRevival()
    {
        StartBattle();
        int maxHp = Hero.Attr.GetMaxHp();
        Hero.ForceKill();
        Hero.PandoraController.OpenPandora(null, NewScriptId);
        Hero.Rebirth();
        // The script listens for OnRebirthFinish from its first call, so the absence of "reborn
        // new" means it was closed before that event. The maximum HP shows that its reduction was
        // undone.
        Assert.Equal(("init new, end new", maxHp), (TakeRecordedCalls(), Hero.Attr.GetMaxHp()));
    }

    [Fact]
    public void HeroScriptsEndAtRevival()
    {
        StartBattle();
        Hero.PandoraController.OpenPandora(null, OldScriptId);
        Hero.PandoraController.OpenPandora(null, LastStandScriptId);
        // Removing exactly the current HP brings it to 0 through the normal damage path, which
        // raises OnLuaHpChange and lets the last-stand script react.
        Hero.Attr.ChangeHp(-Hero.Attr.HP, 0, default, true, true, false);
        Assert.Equal(("init old, init last, end old, end last, revived last", true), (TakeRecordedCalls(), Hero.IsAlive()));
    }

    /// <summary>
    /// Unlike a hero's, a monster's reviving script survives the revival, so "end last" appears in
    /// neither case. The other script ends with the death, before the revival when the monster is
    /// killed first.
    /// </summary>
    [Theory]
    [InlineData(false, "init old, init last, end old, revived last")]
    [InlineData(true, "init old, end old, init last, revived last")]
    public void ScriptThatRevivesItsMonsterContinues(bool isDead, string notes)
    {
        StartBattle();
        var monster = _arena.CreateMonster(BarklingMonsterId, 20);
        var scripts = monster.PandoraController;
        scripts.OpenPandora(null, OldScriptId);
        if (isDead)
            monster.ForceKill();
        scripts.OpenPandora(null, LastStandScriptId);
        // The monster's HP is already 0 when the script is opened, so the test sends the event
        // itself. Otherwise nothing would call Revive.
        if (isDead)
            monster.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaHpChange, 0);
        else
            monster.ForceKill();
        Assert.Equal((notes, true), (TakeRecordedCalls(), monster.IsAlive()));
        // Another step gives a delayed disposal the chance to run before the remaining script is
        // counted.
        _arena.RunSteps();
        Assert.Equal(LastStandScriptId, Assert.Single(scripts.GetAllPandoraScripts()).ScriptId);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ScriptCannotReviveItsOwnerDuringDeath(bool isHero)
    {
        StartBattle();
        BattleActor owner = isHero ? Hero : _arena.CreateMonster(BarklingMonsterId, 20);
        owner.PandoraController.OpenPandora(null, OldScriptId);
        // Instances look up their functions in the Probe table through __index, so replacing
        // OnDispose also affects the script that is already open. It must be open first, because
        // that is what loads Probe.
        ApplicationHost.Instance!.GetLua()!.DoString("function Probe:OnDispose() PandoraSystem.RebirthUnit(self.owner, self.owner) end");
        owner.ForceKill();
        Assert.Equal((true, 0), (owner.IsDead(), owner.UnitData.Attr!.HP));
        // OnDispose runs inside ForceKill, where a revival is refused with a logged error. Exactly
        // one error also means that the script was disposed once.
        Assert.Contains("while it is dying", Assert.Single(_arena.Errors));
        // The refusal applies only while the unit is dying; once the death is complete, a normal
        // revival works.
        owner.Rebirth();
        Assert.True(owner.IsAlive());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ScriptCanReviveItsOwnerOnce(bool isHero)
    {
        StartBattle();
        BattleActor owner = isHero ? Hero : _arena.CreateMonster(BarklingMonsterId, 20);
        // The require loads Probe before its functions are replaced, so that opening the script
        // later does not load the file over them. HasRisen is stored on the unit and set before
        // RebirthUnit, so the mark is already there for HP events raised by the revival or by a
        // later death.
        ApplicationHost.Instance!.GetLua()!.DoString($$"""
            require "pandora.Probe"
            function Probe:OnInit(owner)
              self.owner = owner
              PandoraSystem.RegisterUnitEvent(owner, {{(int)BATTLE_UNIT_EVENT.OnLuaHpChange}}, self, self.Revive)
            end
            function Probe:Revive()
              if PandoraSystem.GetUnitCurHp(self.owner) > 0 or PandoraSystem.GetPandoraUniqueValue(self.owner, "HasRisen") > 0 then return end
              PandoraSystem.SetPandoraUniqueValue(self.owner, "HasRisen", 1, 0, 0)
              PandoraSystem.RebirthUnit(self.owner, self.owner)
            end
            """);
        owner.PandoraController.OpenPandora(null, OldScriptId);
        owner.UnitData.Attr!.ChangeHp(-owner.UnitData.Attr!.HP, 0, default, true, true, false);
        Assert.Equal((true, owner.UnitData.Attr!.GetMaxHp()), (owner.IsAlive(), owner.UnitData.Attr!.HP));
        // Protection after the revival would stop the next blow. With it off, the HP reaches 0
        // again and stays there, because the script revives only once.
        owner.IsRebirthProtect = false;
        owner.UnitData.Attr!.ChangeHp(-owner.UnitData.Attr!.HP, 0, default, true, true, false);
        Assert.Equal((0, ""), (owner.UnitData.Attr!.HP, string.Join('\n', _arena.Errors)));
    }

    /// <summary>
    /// Each kind of unit dies once from a blow that takes its full HP and once from a blow that
    /// takes its last point.
    /// </summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void ScriptCanReviveUnitWhenNotifiedOfItsDeath(bool isHero, bool isKilledInstantly)
    {
        StartBattle();
        BattleActor unit = isHero ? Hero : _arena.CreateMonster(BarklingMonsterId, 20);
        // The listener belongs to the second hero, so it does not end with the unit that dies. The
        // unit's index is written into the Lua code, and the script revives that unit from within
        // the death notification.
        ApplicationHost.Instance!.GetLua()!.DoString($$"""
            PandoraSystem.RegisterUnitEvent({{_arena.GetHero(1).EntityIndex}}, {{(int)BATTLE_UNIT_EVENT.OnSceneUnitDead}}, {}, function()
              PandoraSystem.RebirthUnit({{unit.EntityIndex}}, {{unit.EntityIndex}})
            end)
            """);
        var attributes = unit.UnitData.Attr!;
        if (!isKilledInstantly)
            attributes.SetHp(1);
        attributes.ChangeHp(-attributes.HP, 0, default, true, true, false);
        // The long run checks that the revival lasts and that no later part of the death removes
        // the unit or logs an error.
        _arena.RunSteps(100);
        Assert.Equal((true, attributes.GetMaxHp(), ""), (unit.IsAlive(), attributes.HP, string.Join('\n', _arena.Errors)));
    }

    private static string TakeRecordedCalls() => ((TestScriptHost)ApplicationHost.Instance!).TakeRecordedCalls();

    private void UseReviveCoin(BattleHero? target)
    {
        var ember = Hero.GetItem(ReviveCoinItemId)!;
        // The item opens whichever script its config row names, so this must be set before the
        // command is sent.
        DataManager.GetContainer<ItemsConfig>().GetData(ReviveCoinItemId)!.pandoraId = NewScriptId;
        if (target != null)
            ember.m_AffectTargets.Add(target);
        // The command only queues the use of the item; the steps that follow carry it out.
        _arena.SendCommand(0, new UseItemFrame { ConfigId = ReviveCoinItemId });
        _arena.RunSteps(10);
    }

    private void StartBattle()
    {
        var files = new SkillSlotTestBattle();
        foreach (int id in (int[])[OldScriptId, NewScriptId, LastStandScriptId])
            files.AddRows("BattlePandoras", $$"""{ "id": {{id}}, "scriptId": {{id}} }""")
                .AddRows("BattlePandoraScripts", $$"""{ "id": {{id}}, "scriptName": "Probe" }""");
        // In this raw string, double braces insert C# values and single braces belong to Lua.
        // ChangeMaxHp(false) in OnInit and ChangeMaxHp(true) in OnDispose must stay a pair,
        // because the tests read the maximum HP to see whether a script has ended.
        files.AddFile("Lua/pandora/Probe.lua", $$"""
            Probe = {}
            local names = { [{{OldScriptId}}] = "old", [{{NewScriptId}}] = "new", [{{LastStandScriptId}}] = "last" }
            function Probe:new() return setmetatable({}, { __index = self }) end
            function Probe:OnInit(owner, uid, id)
              self.owner, self.uid, self.name = owner, uid, names[id]
              note("init", self.name)
              self:ChangeMaxHp(false)
              PandoraSystem.RegisterUnitEvent(owner, {{(int)BATTLE_UNIT_EVENT.OnRebirthFinish}}, self, self.Reborn)
              if id == {{LastStandScriptId}} then PandoraSystem.RegisterUnitEvent(owner, {{(int)BATTLE_UNIT_EVENT.OnLuaHpChange}}, self, self.Revive) end
            end
            function Probe:Reborn() note("reborn", self.name) end
            function Probe:Revive()
              if PandoraSystem.GetUnitCurHp(self.owner) > 0 then return end
              PandoraSystem.RebirthUnit(self.owner, self.owner)
              note("revived", self.name)
            end
            function Probe:OnDispose() PandoraSystem.RemoveUnitEvents(self.owner, self) self:ChangeMaxHp(true) note("end", self.name) end
            function Probe:ChangeMaxHp(isAdd)
              PandoraSystem.ChangeAttr(self.owner, isAdd, {{(int)BATTLE_ATTR_TYPE.HighAttr}}, {{(int)BATTLE_HIGH_ATTR.MaxHp}}, 50, {{(int)ATTR_OVERLAY_TYPE.RateAdd}})
            end
            """);
        _arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Lamplighter"], Files = files.BuildFiles() });
    }
}
