/*
 * Takes a hero or a monster through death and rebirth in a small battle and checks which of its
 * Lua scripts start, go on or end on the way. Begin has to come first in a test: it writes one Lua
 * script, Probe, under three ids and creates the arena. Probe notes the stages of its life and
 * halves the maximum HP while it is open, so the tests compare the order of the notes and the HP.
 * Notes returns only what was noted since it was last read.
 */
using Frameward.Game.Tests.Battle.Slots;

namespace Frameward.Game.Tests.Battle.Scripts;

/// <summary>Which scripts of a unit go on as it comes back to life. Each is named by the row that opens it.</summary>
public sealed class RebirthTests
{
    private const int Old = 9001, New = 9002, LastStand = 9003, Ember = 2, Barkling = 1001;

    private Arena _arena = null!;

    private BattleHero Hero => _arena.Hero;

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // somebody else does, without a coin
    public void ACoinsScriptBeginsWithTheNextLifeOfItsFallenUser(bool revivesItself)
    {
        Begin();
        int maxHp = Hero.Attr.GetMaxHp();
        Hero.ForceKill();
        UseEmber(revivesItself ? Hero : null);
        if (!revivesItself)
        {
            Assert.Equal(("", true), (Notes(), Hero.IsDead()));
            Hero.Rebirth();
        }
        // The script takes 50 percent off the maximum before the HP is filled, so a hero with 400
        // comes back with 200 of 200.
        Assert.Equal(("init new, reborn new", maxHp / 2, maxHp / 2), (Notes(), Hero.Attr.HP, Hero.Attr.GetMaxHp()));

        // The second death and rebirth close the script without another init, so one coin lasts
        // for one life and the maximum is whole again.
        Hero.ForceKill();
        Hero.Rebirth();
        Assert.Equal(("end new", maxHp), (Notes(), Hero.Attr.GetMaxHp()));
        Assert.Empty(_arena.Errors);
    }

    /// <summary>
    /// With hero 0 fallen, the user is dead, so its script is still waiting and is dropped unseen.
    /// With hero 1 fallen, the user lives, so the script is already open and has to be closed.
    /// </summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "init new, end new")] // who lives and wants to revive a friend has it at once
    public void ACoinThatIsCalledOffLeavesNoScript(int fallen, string notes)
    {
        Begin();
        _arena.HeroAt(fallen).ForceKill();
        UseEmber(null);
        // The limit falls to zero only after the coin is used, so it is the rebirth command that
        // is refused, not the coin.
        BattleMain.Instance.GetLevelConfig()!.maxReborn = 0;
        _arena.Command(0, new PlayerRebornFrame { TargetUid = _arena.HeroAt(fallen).GetUid() });
        _arena.Steps(2);
        // If a script were still waiting, this rebirth would start it and an extra init would show
        // up in the notes.
        _arena.HeroAt(fallen).Rebirth();
        Assert.Equal(notes, Notes());
    }

    [Fact]
    public void RefundedCoinClosesItsScriptInTheNewLife()
    {
        Begin();
        int coins = Hero.GetItem(Ember)!.Count;
        Hero.ForceKill();
        UseEmber(null);
        Hero.Rebirth(); // the rebirth that a friend has paid for arrives first
        // The hero already lives when this command arrives, so the coin is given back and the
        // script that it opened has to end too.
        _arena.Command(0, new PlayerRebornFrame { TargetUid = Hero.GetUid() });
        _arena.Steps(2);
        Assert.Equal(("init new, reborn new, end new", coins), (Notes(), Hero.GetItem(Ember)!.Count));
    }

    // The blow that kills brings it, for example.
    [Fact]
    public void WhatIsOpenedOnADeadHeroEndsWithItsOldLife()
    {
        Begin();
        int maxHp = Hero.Attr.GetMaxHp();
        Hero.ForceKill();
        Hero.PandoraController.OpenPandora(null, New);
        Hero.Rebirth();
        // The missing "reborn new" shows that the script ends before the rebirth is announced to
        // listeners.
        Assert.Equal(("init new, end new", maxHp), (Notes(), Hero.Attr.GetMaxHp()));
    }

    [Fact]
    public void ALivingHerosScriptsEndWithItsLife()
    {
        Begin();
        Hero.PandoraController.OpenPandora(null, Old);
        Hero.PandoraController.OpenPandora(null, LastStand);
        Hero.Attr.ChangeHp(-Hero.Attr.HP, 0, default, true, true, false);
        // Probe notes "revived" only after RebirthUnit returns, so both ends stand before it, even
        // that of the script which is doing the reviving.
        Assert.Equal(("init old, init last, end old, end last, revived last", true), (Notes(), Hero.IsAlive()));
    }

    [Theory]
    [InlineData(false, "init old, init last, end old, revived last")]
    [InlineData(true, "init old, end old, init last, revived last")]
    public void AMonstersScriptThatRevivesItGoesOn(bool isDead, string notes)
    {
        Begin();
        var monster = _arena.Monster(Barkling, 20);
        var scripts = monster.PandoraController;
        scripts.OpenPandora(null, Old);
        if (isDead)
            monster.ForceKill();
        scripts.OpenPandora(null, LastStand);
        // A script opened on a dead monster has missed the HP change, so the event is sent by
        // hand. Probe then reads 0 HP and revives its owner.
        if (isDead)
            monster.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaHpChange, 0);
        else
            monster.ForceKill();
        Assert.Equal((notes, true), (Notes(), monster.IsAlive()));
        _arena.Steps();
        Assert.Equal(LastStand, Assert.Single(scripts.GetAllPandoraScripts()).ScriptId);
    }

    private static string Notes() => ((ScriptHost)ApplicationHost.Instance!).Notes();

    private void UseEmber(BattleHero? target)
    {
        var ember = Hero.GetItem(Ember)!;
        // The item's config row names the script to open, so it has to be set before the command
        // is carried out.
        DataManager.GetContainer<ItemsConfig>().GetData(Ember)!.pandoraId = New;
        if (target != null)
            ember.m_AffectTargets.Add(target);
        _arena.Command(0, new UseItemFrame { ConfigId = Ember });
        _arena.Steps(10);
    }

    private void Begin()
    {
        var files = new SlotRoom();
        // The three ids lead to the same Lua file. The id given to OnInit picks the name in the
        // notes, and only LastStand listens for HP changes.
        foreach (int id in (int[])[Old, New, LastStand])
            files.Row("BattlePandoras", $$"""{ "id": {{id}}, "scriptId": {{id}} }""").Row("BattlePandoraScripts", $$"""{ "id": {{id}}, "scriptName": "Probe" }""");
        files.File("Lua/pandora/Probe.lua", $$"""
            Probe = {}
            local names = { [{{Old}}] = "old", [{{New}}] = "new", [{{LastStand}}] = "last" }
            function Probe:new() return setmetatable({}, { __index = self }) end
            function Probe:OnInit(owner, uid, id)
              self.owner, self.uid, self.name = owner, uid, names[id]
              note("init", self.name)
              self:ChangeMaxHp(false)
              PandoraSystem.RegisterUnitEvent(owner, {{(int)BATTLE_UNIT_EVENT.OnRebirthFinish}}, self, self.Reborn)
              if id == {{LastStand}} then PandoraSystem.RegisterUnitEvent(owner, {{(int)BATTLE_UNIT_EVENT.OnLuaHpChange}}, self, self.Revive) end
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
        _arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Lamplighter"], Files = files.Files() });
    }
}
