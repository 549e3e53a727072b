namespace Frameward.Game.Tests.Config;

/// <summary>What the game would pass over in silence is named with its place, and does not keep the content from being packed.</summary>
public sealed partial class ContentReviewTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("review").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void WhateverHasNoEffectIsNamedWhereItStands()
    {
        Write("Animation/beast.clips.json", """
            { "idle": { "length": 1, "loop": true, "keys": [{ "at": 0, "paw": [1], "pau": [2] }] }, "run": { "length": 1 } }
            """);
        Write("Models/Monster/Wolf.figure.json", """
            { "joints": [{ "name": "pawR" }], "stats": "Unit", "height": 1,
              "states": "Animation/Unit" }
            """);
        Write("Config/Json/BattleGlobalConfig.json", """{ "idleAniName": "idle", "hitAniName": "hit" }""");
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9 }]""");
        Write("Config/Json/MonsterGroupsConfig.json", """[{ "id": 5, "monsters": [7] }]""");
        Write("Config/Json/MonstersConfig.json", """
            [ { "id": 7, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "type": 1, "camp": 1,
                "runAniNames": ["run", "rum"],
                "attackSkillID": 101, "skillIDs": [100, 200],
                "staticHurtBoxSizes": [1, 2] },
              { "id": 8, "attrId": 1, "resId": "Wolff", "scale": 1, "aniClipPath": "beasts", "idleAniNames": ["idle"],
                "type": 99 },
              { "id": 9, "attrId": 1, "resId": "Wolf", "aniClipPath": "" } ]
            """);
        Write("Config/Json/SkillsConfig.json", """[{ "id": 100, "initialId": 100, "skillActon": "Bite" }, { "id": 200 }, { "id": 201, "initialId": 200, "level": 1, "skillActon": "Bite" }]""");
        Write("Config/Json/BattleEffectsConfig.json", """[{ "id": 1, "skillID": 100, "effectTargetType": 1, "attrId": 1, "buffIds": [5] }]""");
        Write("Config/Json/BattleEffectAttrsConfig.json", """
            [{ "id": 1,
               "acs": ["0:700", "77:1"],
               "buffIdPvps": [5] }]
            """);
        Write("Config/Json/BuffsConfig.json", """[{ "id": 5, "buffType": 2 }, { "id": 7, "buffType": 2, "prob": 1000 }]""");
        Write("Config/Json/JobSkillsConfig.json", """[{ "skillId": 100 }]""");
        Write("Config/Json/LevelsConfig.json", """[{ "id": 1, "battleType": 2 }]""");
        Write("Config/Json/BuffStatussConfig.json", """[{ "id": 2 }]""");
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Howl" }]""");
        Write("Config/SkillAction/Bite.json", """
            { "logicTotalFrame": 50, "totalFrame": 42, "elementList": [
              { "type": "AttackBox", "attackBoxes": { "41": {}, "99": { "EffectID": 1 } } },
              { "type": "ShowHide", "startFrame": 42, "endFrame": 50 },
              { "type": "ShowHide", "startFrame": 9, "endFrame": 3 },
              { "type": "Combo", "comboAction": "Byte" },
              { "type": "FrameGrab", "isGrabTag": true, "grabTag": "Prey" } ] }
            """);
        Write("Config/LevelScene/Den.json", """
            { "XSize": [0, 9], "YSize": [0, 9], "Entitys": [
                { "Globalid": 1, "Type": 1, "Position": [3, 0, 3], "Waves": [{ "Groups": [{ "ID": 4 }, { "ID": 5 }] }] },
                { "Globalid": 2, "Type": 1, "Position": [30, 0, 3] },
                { "Globalid": 5, "Type": 1, "SwapType": "CIRCLE_SWAP", "Radius": 1.5, "Waves": [{}] } ],
              "BossPhases": [{ "GlobalId": 1, "entityIds": [1, 3, 5], "behaviors": [{ "enterCondition": [{ "isCustom": true, "customEvent": "Howled" }, { "enterCondition": "MonstersClean" }], "actionList": [
                { "actionType": "GotoDestPhase", "intParams": [6] },
                { "actionType": "SetAiCustomField", "intParams": [1] },
                { "actionType": "AddEntity", "intParams": [5] },
                { "actionType": "DialogView", "intParams": [2] } ] }] },
                { "GlobalId": 1 },
                { "GlobalId": 2 } ] }
            """);
        Write("Config/LevelScene/Path.json", """
            { "Entitys": [{ "Type": 3, "RegionType": 2, "Dir": "Right", "Position": [2.1, 0, 0] }],
              "CameraXRange": [2, 3],
              "PhaseGroups": [{ "Phases": [{ "behaviors": [{ "conditions": [{ "conditionType": "SceneBossDead" }] }] }] }] }
            """);
        Write("Config/LevelRoom/Wood.json", """
            { "Rooms": [
                { "GlobalId": 1, "SceneJson": "Path", "RightDestGlobalId": 2 },
                { "GlobalId": 2, "SceneJson": "Den", "LeftDestGlobalId": 1, "RightDestGlobalId": 3 } ] }
            """);
        Write("Lua/Language/Dialogues.lua", "return { [1] = {} }");
        Write("Lua/App/Keys.lua", "local bound = { attack = 1 }");
        Write("Lua/Language/GuideTips.lua", """return { [1] = { text = "Press {attack}", ends = "atack" } }""");
        Write("Lua/App/Offer.lua", """
            return { levels = {
              { name = "Wood" } } }
            """);
        Write("Lua/pandora/Howl.lua", """
            Howling = {}
            function Howling:OnInit(owner) PandoraSystem.AddBuffWithUnit(owner, owner, 6, 0) end
            function Howling:OnDispse() PandoraSystem.RemoveBufWithId(1, 5) end
            function Howling:OnUpdate() BattleManager.Instance:GiveUpp(BATTLE_UNIT_EVENT.OnHurtd, PandoraSystem:GetUnitFace(1)) end
            local LOUD = 9
            function Howling:OnInit() self:Growll(LUOD) end
            function Howling:Growl(_) self:Growl(LOUD) end
            """);

        var mistakes = ContentPacker.Pack(_folder + "/content", _folder + "/content.zip");

        Assert.All(mistakes, mistake => Assert.True(mistake.IsWarning, mistake.ToString()));
        Assert.True(File.Exists(_folder + "/content.zip"));
        Assert.Equal("""
            Animation/beast.clips.json:1: idle.keys[0].pau: there is no joint pau; perhaps paw
            Config/Json/BattleEffectAttrsConfig.json:2: [0].acs[1]: there is no BATTLE_EFFECT_ATTR_TYPE 77
            Config/Json/BattleEffectAttrsConfig.json:2: [0].acs: the hit has no numbers when heroes fight each other: acPvps is missing
            Config/Json/BattleEffectAttrsConfig.json:3: [0].buffIdPvps[0]: nobody gets buff 5: it has no probPvp
            Config/Json/BattleEffectsConfig.json:1: [0].buffIds[0]: nobody gets buff 5: it is missing in buffIds of the row 1 of BattleEffectAttrsConfig
            Config/Json/BuffStatussConfig.json:1: [0].statuss: whoever has a buff of type 2 gets none of type 2, which has no entry there in BuffStatussConfig
            Config/Json/BuffsConfig.json:1: [0].prob: nobody ever gets it: 1000 is always, 0 never
            Config/Json/BuffsConfig.json:1: [1].duration: it is over at once: one that stays has the cycleType 1
            Config/Json/MonstersConfig.json:1: [0].aniClipPath: the clips beast lack hit, which every unit needs
            Config/Json/MonstersConfig.json:1: [0].canBeAttack: its phase is never clean: nobody can attack it
            Config/Json/MonstersConfig.json:2: [0].runAniNames[1]: there is no Animation/beast/rum; perhaps Animation/beast/run
            Config/Json/MonstersConfig.json:3: [0].attackSkillID: there is no SkillConfig 101; perhaps 100
            Config/Json/MonstersConfig.json:3: [0].skillIDs[0]: skill 100 is never cast: 100 has no preConditions
            Config/Json/MonstersConfig.json:3: [0].skillIDs[1]: skill 200 is never cast: it has no skillActon; perhaps 201, its level 1
            Config/Json/MonstersConfig.json:4: [0].staticHurtBoxSizes: 3 numbers belong here, not 2
            Config/Json/MonstersConfig.json:5: [1].resId: there is no Models/Monster/Wolff; perhaps Models/Monster/Wolf
            Config/Json/MonstersConfig.json:5: [1].aniClipPath: there is no family of clips beasts; perhaps beast
            Config/Json/MonstersConfig.json:6: [1].type: there is no MONSTER_TYPE 99: there are 0 None, 1 Common, 2 Elite, 3 Boss, 4 Summon, 5 Invisible, 6 JobSummon
            Config/Json/MonstersConfig.json:7: [2].aniClipPath: without a value here it does nothing
            Config/Json/MonstersConfig.json:7: [2].scale: without a value here it does nothing
            Config/Json/SkillsConfig.json:1: [0].id: heroes cannot use it against each other: skillActonPvp is missing
            Config/LevelRoom/Wood.json:3: Rooms[1].RoomType: a MonsterRoom runs the PhaseGroups of Den, which are missing there
            Config/LevelRoom/Wood.json:3: Rooms[1].RightDestGlobalId: there is no room 3: there are 1, 2
            Config/LevelScene/Den.json:1: LeftBirthPosition: heroes who come from Path need a LeftBirthPosition
            Config/LevelScene/Den.json:2: Entitys[0].Waves[0].Groups[0].ID: there is no MonsterGroupConfig 4; perhaps 5
            Config/LevelScene/Den.json:2: Entitys[0].Waves[0].Groups[1].Weight: one of these is drawn by weight: without any it never comes
            Config/LevelScene/Den.json:3: Entitys[1].Waves: without a value here it does nothing
            Config/LevelScene/Den.json:3: Entitys[1].Globalid: it never appears: no phase has 2 among its entityIds, and no action adds it
            Config/LevelScene/Den.json:3: Entitys[1].Position: its monsters appear elsewhere: this cell is blocked, or lies outside of XSize and YSize
            Config/LevelScene/Den.json:4: Entitys[2].Waves: the last wave brings nobody: it has no groups
            Config/LevelScene/Den.json:4: Entitys[2].Waves: AddEntity brings it only with exactly one group in each wave
            Config/LevelScene/Den.json:4: Entitys[2].Radius: its monsters appear all in one place: 1500 is the radius of a circle of 1.5
            Config/LevelScene/Den.json:5: BossPhases[0].entityIds[1]: there is no entity 3 here: there are 1, 2, 5
            Config/LevelScene/Den.json:5: BossPhases[0].behaviors[0].enterCondition[0].customEvent: there is no script or action that sends Howled
            Config/LevelScene/Den.json:6: BossPhases[0].behaviors[0].actionList[0].intParams[0]: there is no phase 6 here: there are 1, 1, 2
            Config/LevelScene/Den.json:7: BossPhases[0].behaviors[0].actionList[1].intParams: SetAiCustomField takes the numbers "spawn value", not 1
            Config/LevelScene/Den.json:7: BossPhases[0].behaviors[0].actionList[1].stringParams: SetAiCustomField takes the texts "field", not 0
            Config/LevelScene/Den.json:9: BossPhases[0].behaviors[0].actionList[3].intParams[0]: there is no dialogue 2; perhaps 1
            Config/LevelScene/Den.json:10: BossPhases[1].GlobalId: 1 is taken by another phase
            Config/LevelScene/Den.json:11: BossPhases[2].GlobalId: nobody reaches phase 2: it is not the first, and no GotoDestPhase leads to it
            Config/LevelScene/Path.json:1: Entitys[0].Globalid: it never appears: no phase has 0 among its entityIds, and no action adds it
            Config/LevelScene/Path.json:1: Entitys[0].Resid: without a value here it is left out
            Config/LevelScene/Path.json:1: Entitys[0].Position: nobody can reach it: its cells are blocked, or lie outside of XSize and YSize
            Config/LevelScene/Path.json:2: CameraXRange: the camera stays beside the room: it lies outside of XSize
            Config/LevelScene/Path.json:3: PhaseGroups[0].Phases[0].behaviors[0].conditions[0]: SceneBossDead holds at once: no monster here has the type 3
            Config/SkillAction/Bite.json:1: logicTotalFrame: the skill ends with its timeline, after 42 frames
            Config/SkillAction/Bite.json:2: elementList[0].attackBoxes.41.EffectID: without a value here it does nothing
            Config/SkillAction/Bite.json:2: elementList[0].attackBoxes.99: frame 99 never comes: the timeline has frames 0 to 41
            Config/SkillAction/Bite.json:3: elementList[1].startFrame: frame 42 never comes: the timeline has frames 0 to 41
            Config/SkillAction/Bite.json:4: elementList[2].endFrame: it ends in frame 3, before it begins in frame 9
            Config/SkillAction/Bite.json:5: elementList[3].comboAction: there is no Config/SkillAction/Byte; perhaps Config/SkillAction/Bite
            Config/SkillAction/Bite.json:6: elementList[4].grabTag: no attack box notes anybody under "Prey"
            Lua/App/Offer.lua:2: there is no Config/Server/Wood
            Lua/Language/GuideTips.lua:1: there is no action of the player atack; perhaps attack
            Lua/pandora/Howl.lua:1: the script must make a global table Howl, named like its file
            Lua/pandora/Howl.lua:2: there is no BuffConfig 6; perhaps 5
            Lua/pandora/Howl.lua:3: there is no PandoraSystem member RemoveBufWithId; perhaps RemoveBuffWithId
            Lua/pandora/Howl.lua:3: nobody calls OnDispse; perhaps OnDispose
            Lua/pandora/Howl.lua:4: there is no BattleManager.Instance member GiveUpp; perhaps GiveUp
            Lua/pandora/Howl.lua:4: there is no BATTLE_UNIT_EVENT value OnHurtd; perhaps OnHurted
            Lua/pandora/Howl.lua:4: a dot belongs here: PandoraSystem.GetUnitFace
            Lua/pandora/Howl.lua:6: there is no function Growll; perhaps Growl
            Lua/pandora/Howl.lua:6: there is no global LUOD; perhaps LOUD
            Models/Monster/Wolf.figure.json:1: stats: nobody reads this key
            Models/Monster/Wolf.figure.json:2: states: there is no Animation/Unit
            """, string.Join('\n', mistakes));
    }

    [Fact]
    public void WhatIsOnlyUnusualIsNotNamed()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9 }]""");
        Write("Config/Json/MonsterGroupsConfig.json", """[{ "id": 1, "monsters": [1] }, { "id": 2, "monsters": [2] }]""");
        Write("Config/Json/SkillsConfig.json", """[{ "id": 300, "initialId": 300, "skillActon": "Knell" }]""");
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Bell" }]""");
        Write("Config/Json/BattlePandorasConfig.json", """[{ "id": 1, "scriptId": 1 }]""");
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "pandoraId": 1 }]""");
        Write("Config/SkillAction/Knell.json", """{ "totalFrame": 9, "logicTotalFrame": 9 }""");
        Write("Models/Monster/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1 } }""");
        Write("Config/Json/MonstersConfig.json", """
            [ { "id": 1, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "camp": 1, "skillIDs": [300] },
              { "id": 2, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "type": 3, "canBeAttack": true } ]
            """);
        // Nobody need fall here but a boss that a script calls; an ally comes along, and a region comes to the hero. A written weight of 0 is meant.
        Write("Config/LevelScene/Den.json", """
            { "XSize": [0, 9], "YSize": [0, 9], "CameraXRange": [4, 4], "Entitys": [
                { "Globalid": 1, "Type": 1, "Position": [3, 0, 3], "SwapType": "CIRCLE_SWAP", "Waves": [{ "Groups": [{ "ID": 1 }] }] },
                { "Globalid": 2, "Type": 1, "Position": [3, 0, 3], "Waves": [{ "Groups": [{ "ID": 2, "Weight": 1 }, { "ID": 2, "Weight": 0 }] }] },
                { "Globalid": 3, "Type": 3, "RegionType": 10, "Resid": 1, "Position": [-30, 0, 3] } ],
              "BossPhases": [
                { "GlobalId": 1, "entityIds": [1, 2, 3], "behaviors": [{ "enterCondition": [{ "isCustom": true, "customEvent": "Tolled3" }], "actionList": [{ "actionType": "GotoDestPhase", "intParams": [2] }] }] },
                { "GlobalId": 2, "behaviors": [{ "enterCondition": [{ "enterCondition": "SceneBossDead" }] }] } ] }
            """);
        Write("Lua/pandora/Ringer.lua", """
            local Ringer = { Swing = function(self) return self end }
            return Ringer
            """);
        Write("Lua/Views/BellView.lua", "return function() return Bell:Remaining() end");
        Write("Lua/pandora/Bell.lua", """
            local Stack = require "pandora.Ringer"
            Bell = { new = function(self) return setmetatable({}, { __index = self }) end }
            HIGH, LOW = 1, 2
            --[[ self:Nothing() is
                 what self:Nowhere() does ]]
            for _, tone in ipairs { "High", "Low" } do Bell["Ring" .. tone] = function() return HIGH + LOW end end
            function Bell:OnInit(owner, uid)
              if owner then self.after, self.uid = self.Remaining, uid end
              self:after()
              self:RingHigh()
              self["On" .. uid](self)
              Stack:Swing()
              PandoraSystem.SendScenePhaseCustomEvent("Tolled" .. uid)
              PandoraSystem.FreeSkill(owner, 300)
              PandoraSystem.ForceSetPosition(owner, 0, 0, 0)
            end
            function Bell:Remaining() return 3 end
            function Bell:OnNoon() end
            """);
        Assert.Empty(ContentPacker.Pack(_folder + "/content", _folder + "/content.zip").Select(mistake => mistake.ToString()));
    }

    private void Write(string path, string text)
    {
        string file = $"{_folder}/content/{path}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
