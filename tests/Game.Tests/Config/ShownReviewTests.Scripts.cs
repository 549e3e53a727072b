/*
 * Packs small sets of Lua scripts and compares what the packer says about values taken for
 * something else, such as a list for a number or a dot for a colon. The first test gathers such
 * mistakes and lists the message for each place. The second holds code that looks much the same
 * but is right, and expects no message at all. Both write their content first and call Pack last.
 * _folder and Write are shared with the rest of the class.
 */
namespace Frameward.Game.Tests.Config;

// What scripts take for something else: events and what they tell, lists, units, colons.
public sealed partial class ShownReviewTests
{
    [Fact]
    public void WhatScriptsTakeForSomethingElseIsNamedWhereItStands()
    {
        Write("Lua/pandora/Howl.lua", """
            local heard = {}
            Howl = {}
            function Howl:OnInit(owner, uid)
              self.owner, self.uid, self.manager = owner, uid, BattleManager.Instance
              self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.Bite)
              self:On(BATTLE_UNIT_EVENT.OnLuaHurted, self.Yelp)
              self:On(BATTLE_UNIT_EVENT.OnHitGround, self.Land)
              self:On(BATTLE_UNIT_EVENT.OnLuaBeGrabBreak, function() end)
              self:On(LOGICEVENT_TYPE.HeroDead, self.Rest)
            end
            function Howl:On(event, handler) PandoraSystem.RegisterUnitEvent(self.owner, event, self, handler) end
            function Howl:Bite(_, args) PandoraSystem.RemoveBuffWithId(args[2], 0) heard[args[1]] = true end
            function Howl:Yelp(_, attacker)
              PandoraSystem.ForceResetAIAction(attacker)
            end
            function Howl:Land(args) return args end
            function Howl:Rest()
              local x, _, z = PandoraSystem.GetUnitPosition(self.owner)
              PandoraSystem.ForceSetPosition(self.owner, PandoraSystem.GetUnitPosition(self.owner))
              local face = unpack(PandoraSystem.GetUnitFace(self.owner))
              local left = PandoraSystem.GetSceneCenter(self.owner).x
              for _, hero in PandoraSystem.GetAllMonsterEntityIds() do self.prey = hero end
              PandoraSystem.GetMonsterNumByConfigId(7)
              PandoraSystem.RemoveBuffWithId(self.owner, self.owner)
              PandoraSystem.IsHero(self.uid)
              PandoraSystem.IsHero(PandoraSystem.GetEntity(self.owner))
              self.manager.IsSelfTrain()
              PandoraSystem.SendScenePhaseCustomEvent("Howld")
              return x, z, face, left
            end
            """);
        // Main.lua requires this module, so it has to exist.
        Write("Lua/CsharpBridge.lua", "return { ShowTip = function() end }");
        Write("Lua/Ui/Den.lua", """
            local Den = { on = {} }
            function Den.clean(room) return room end
            function Den.on:PauseBattle() end
            function Den.on:ResumeBattle() end
            function Den.on:BattleFpsLow() end
            function Den.on:PausedBattle() end
            function Den:BossCome() self.pack = Den self.pack.howl() end
            function Den:howl() end
            return Den
            """);
        // clean is declared with a dot, so the colon would pass Den itself as the room and push
        // "all" out.
        Write("Lua/Main.lua", """
            local Bridge, Den = require "CsharpBridge", require "Ui.Den"
            Den:clean("all")
            """);
        // Biten lacks one letter of the Bitten that the level below waits for, which is why the
        // message can suggest it.
        Write("Lua/Language/GuideTips.lua", """return { [1] = { text = "Bite", event = "Biten" }, [""] = {} }""");
        // This level supplies the events that are waited for, Howled and Bitten. The scripts send
        // Howld and the guide tip names Biten.
        Write("Config/LevelScene/Den.json", """
            { "BossPhases": [{ "GlobalId": 1, "behaviors": [{ "enterCondition": [{ "isCustom": true, "customEvent": "Howled" }, { "isCustom": true, "customEvent": "Bitten" }] }] }] }
            """);

        // Only messages about scripts are compared, so remarks about the level or the config do
        // not count. They come ordered by path, with capitals before small letters, and then by
        // line.
        Assert.Equal("""
            Lua/Language/GuideTips.lua:1: there is no level that waits for Biten; perhaps Bitten
            Lua/Main.lua:2: a dot belongs before clean
            Lua/Ui/Den.lua:6: nobody sends PausedBattle; perhaps PauseBattle
            Lua/Ui/Den.lua:7: nobody calls BossCome: what hears the event is on:BossCome
            Lua/Ui/Den.lua:7: a colon belongs here: self.pack:howl
            Lua/pandora/Howl.lua:1: nothing opens it: no row of BattlePandoraScriptsConfig names Howl
            Lua/pandora/Howl.lua:8: nobody ever sends OnLuaBeGrabBreak
            Lua/pandora/Howl.lua:9: a BATTLE_UNIT_EVENT belongs here, not a LOGICEVENT_TYPE
            Lua/pandora/Howl.lua:12: there is no args[2]: OnEnterBattleRegion has one argument: who has stepped in
            Lua/pandora/Howl.lua:12: heard outlives the battle, and the next one parts from those of other players: make it a member of self
            Lua/pandora/Howl.lua:13: attacker is the table of an event's values here: attacker[1] is the first of them
            Lua/pandora/Howl.lua:16: args is the number of an event here: the table of its values comes next, as in (_, args)
            Lua/pandora/Howl.lua:18: GetUnitPosition gives a list, and not 3 values: unpack(PandoraSystem.GetUnitPosition(...)) gives all that is in it, and [1] the first
            Lua/pandora/Howl.lua:19: GetUnitPosition gives a list, and not the x that belongs here: unpack(PandoraSystem.GetUnitPosition(...)) gives all that is in it, and [1] the first
            Lua/pandora/Howl.lua:20: GetUnitFace gives no list: unpack does not belong here
            Lua/pandora/Howl.lua:21: GetSceneCenter gives a list: [1] is its first entry, and x is nothing
            Lua/pandora/Howl.lua:22: GetAllMonsterEntityIds gives a list: a loop goes through ipairs(PandoraSystem.GetAllMonsterEntityIds(...))
            Lua/pandora/Howl.lua:23: a list belongs here as monsterConfigIds: write { } around its numbers
            Lua/pandora/Howl.lua:24: a buff belongs here as buffId, and not a unit
            Lua/pandora/Howl.lua:25: a unit belongs here as entityId, and not the uid of a script
            Lua/pandora/Howl.lua:26: a number belongs here as entityId, and GetEntity gives a BattleUnit
            Lua/pandora/Howl.lua:27: a colon belongs here: self.manager:IsSelfTrain
            Lua/pandora/Howl.lua:28: there is no level that waits for Howld; perhaps Howled
            """, string.Join('\n', Pack().Where(line => line.StartsWith("Lua/"))));
    }

    [Fact]
    public void OtherHabitsAreNotNamed()
    {
        // Both scripts have a row here, so neither is reported as one that nothing opens.
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Howl" }, { "id": 2, "scriptName": "Yip" }]""");
        // Each habit has a reported twin in the test above. place.x is read only after it has been
        // set, and IsSelfTrain is called with a dot but is handed its object. The table sizes
        // outlives a battle, yet its entries depend on the key alone: age 2 gives 2 * 10 + 5 = 25
        // in every battle. land is both a handler and called directly with a fourth argument, so
        // its parameter more is no mistake.
        Write("Lua/pandora/Yip.lua", """
            local Pup = require "pandora.Pup"
            local sizes, GROWTH, FRAME = {}, { year = 10 }, 1000 / 30
            Yip = {}
            local function land(self, _, args, more) self.sum = args[1] + (args[3] or 0) + more end
            local function times(n) return function(self) self.count = n end end
            function Yip:OnInit(owner, uid)
              self.owner, self.uid, self.manager = owner, uid, BattleManager.Instance
              self:On(BATTLE_UNIT_EVENT.OnHitGround, land)
              self:On(BATTLE_UNIT_EVENT.OnHitGround, times(3))
              land(self, nil, { 1, 2, 3 }, 4)
              self.pup = Pup.new(owner)
              self.pup:OnInit(2, owner)
              self.pup.follow(self.pup, owner)
              self.manager.IsSelfTrain(BattleManager.Instance)
              local place = PandoraSystem.GetUnitPosition(owner)
              place.x = place[1]
              PandoraSystem.ForceSetPosition(owner, place.x, 0, 0)
              PandoraSystem.AddUnitTimer(owner, "yip", 20 * FRAME, self, times(2))
            end
            function Yip:On(event, handler) PandoraSystem.RegisterUnitEvent(self.owner, event, self, handler) end
            function Yip:SizeOf(age) sizes[age] = sizes[age] or age * GROWTH.year + 5 return sizes[age] end
            """);
        // uid is only a name here: new stores a unit in it, so IsHero(self.uid) is right. Likewise
        // the second argument of this OnInit is the owner that Yip passes, not the uid of a
        // script.
        Write("Lua/pandora/Pup.lua", """
            local Pup = {}
            function Pup.new(unit)
              local self = setmetatable({}, { __index = Pup })
              self.uid = unit
              return self
            end
            function Pup:OnInit(_, leader) PandoraSystem.IsHero(leader) PandoraSystem.IsHero(self.uid) end
            function Pup:follow(leader) self.leader = leader end
            return Pup
            """);
        Write("Lua/Language/English.lua", "return { Den_Greets = 'Welcome, {guest}' }");
        Write("Lua/App/Keys.lua", "return { attack = 1 }");
        // Come serves two events whose values differ, and picks args[4] only after comparing the
        // event. living is keyed by uid and cleared in OnDispose. prey can become a list, but
        // reaches IsHero only behind the test for a number.
        Write("Lua/pandora/Howl.lua", """
            local living, places = {}, {}
            Howl = {}
            function Howl:OnInit(owner, uid)
              self.owner, living[uid] = owner, 1
              PandoraSystem.RegisterUnitEvent(owner, BATTLE_UNIT_EVENT.OnEnterBattleRegion, self, self.Come)
              PandoraSystem.RegisterUnitEvent(owner, BATTLE_UNIT_EVENT.OnLuaHurted, self, self.Come)
              PandoraSystem.RegisterUnitEvent(owner, BATTLE_UNIT_EVENT.OnHitGround, self, self.Land)
              self:Land(nil, { 1, 2 })
            end
            function Howl:Come(event, args)
              local who = args[1]
              if event == BATTLE_UNIT_EVENT.OnLuaHurted then who = args[4] end
              PandoraSystem.IsHero(who)
            end
            function Howl:Land(_, args) return args[2] end
            function Howl:OnDispose(uid)
              living[uid] = nil
              places[uid] = places[uid] or PandoraSystem.GetUnitPosition(self.owner)
              local prey = PandoraSystem.GetClosestEnemy(self.owner, 20000)
              if prey == 0 then prey = PandoraSystem.GetAllMonsterEntityIds() end
              if type(prey) == "number" then PandoraSystem.IsHero(prey) end
              local place = PandoraSystem.GetUnitPosition(self.owner)
              PandoraSystem.ForceSetPosition(self.owner, place[1], 0, place[3])
              BattleManager.Instance.IsSelfTrain(BattleManager.Instance)
            end
            """);
        Write("Lua/CsharpBridge.lua", "return { ShowTip = function() end }");
        // open replaces self.done with the function it was given, so self.done(self.name) with a
        // dot is right although Den also declares done with a colon.
        Write("Lua/Ui/Den.lua", """
            local Den, bell = { on = {} }, { on = {} }
            function Den.new(kind, name) return { kind = kind, name = name } end
            function Den:open(done) self.done = done self.done(self.name) end
            function Den:done() end
            function Den.on:PauseBattle() end
            function bell.on:Toll() end
            return Den
            """);
        // The colon in Den:new("Wolf") is meant: new is declared with a dot and takes Den as kind,
        // so "Wolf" arrives as name. Den.open(den) is the reverse, a dot with the object passed by
        // hand.
        Write("Lua/Main.lua", """
            local Bridge, Den = require "CsharpBridge", require "Ui.Den"
            require "App.Keys"
            local den = Den:new("Wolf")
            print((den.name:gsub("{(%a+)}", { guest = "Ren" })))
            Den.open(den)
            """);
        // Nothing is filtered here, so a message about the config or the language fails the test
        // as well.
        Assert.Empty(Pack());
    }

    /// <summary>
    /// Adds the global config that both tests need and then packs, so it has to come after the last
    /// Write of a test.
    /// </summary>
    private IEnumerable<string> Pack()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        return ContentPacker.Pack(_folder + "/content", _folder + "/content.zip").Select(mistake => mistake.ToString());
    }
}
