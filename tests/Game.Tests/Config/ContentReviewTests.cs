/*
 * Each test builds a small content tree in a temporary folder with Write, runs ContentPacker.Pack
 * over it and compares the text of the mistakes it returns with a literal list. The first three
 * tests each plant a set of slips: names that lead nowhere, values without effect, and values in
 * the wrong unit, order or place. The fourth writes odd but valid content and expects an empty
 * list, so it guards against false alarms. A new check in the packer usually needs a slip in one
 * of the first three and a near miss in the fourth. The files of one test refer to each other by
 * id and name, so a change to one row can add or remove mistakes in several files.
 */
namespace Frameward.Game.Tests.Config;

/// <summary>What the game would pass over in silence is named with its place, and does not keep the content from being packed.</summary>
public sealed partial class ContentReviewTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no test sees the files of
    /// another. The tree lies in the subfolder content, and the packed content.zip beside it rather
    /// than inside it.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("review").FullName;

    /// <summary>
    /// xUnit calls this after each test, also after a failed one. The folder is full by then, and
    /// Directory.Delete throws on a folder that is not empty unless it may delete recursively.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// The expected list is sorted by path in ordinal order, where capitals come before small
    /// letters: BuffStatussConfig stands before BuffsConfig. Within a file it goes by line number,
    /// and the order of several mistakes on one line is compared as well. A new slip must be
    /// entered at exactly that place.
    /// </summary>
    [Fact]
    public void WhateverHasNoEffectIsNamedWhereItStands()
    {
        // The key paw passes although the only joint of Wolf is pawR, while pau is reported with
        // paw as the nearest name. The family has idle and run but no hit, which matters for the
        // hitAniName of BattleGlobalConfig.
        Write("Animation/beast.clips.json", """
            { "idle": { "length": 1, "loop": true, "keys": [{ "at": 0, "paw": [1], "pau": [2] }] }, "run": { "length": 1 } }
            """);
        Write("Models/Monster/Wolf.figure.json", """
            { "joints": [{ "name": "pawR" }], "stats": "Unit", "height": 1,
              "states": "Animation/Unit" }
            """);
        // Naming hit here makes it a clip that every unit needs. Since beast has none, the
        // complaint appears at the aniClipPath of monster 7, not in this file or in the clips.
        Write("Config/Json/BattleGlobalConfig.json", """{ "idleAniName": "idle", "hitAniName": "hit" }""");
        // All three monsters use this row as their attrId, so that reference holds and adds
        // nothing to the list.
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9 }]""");
        // Group 5 is the only one. Den asks for 4 and 5, so 4 is reported with 5 as the
        // suggestion, and 5 leads on to monster 7.
        Write("Config/Json/MonsterGroupsConfig.json", """[{ "id": 5, "monsters": [7] }]""");
        // Monster 7 collects slips in its lists and skills, 8 in its references, and 9 in values
        // that are absent. The id 101 differs by one digit from both 100 and 201, so both are
        // suggested. Monster 7 is also the one that Den brings in through group 5: as a phase
        // there waits for MonstersClean and the row has no canBeAttack, that phase could never
        // end.
        Write("Config/Json/MonstersConfig.json", """
            [ { "id": 7, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "type": 1, "camp": 1,
                "runAniNames": ["run", "rum"],
                "attackSkillID": 101, "skillIDs": [100, 200],
                "staticHurtBoxSizes": [1, 2] },
              { "id": 8, "attrId": 1, "resId": "Wolff", "scale": 1, "aniClipPath": "beasts", "idleAniNames": ["idle"],
                "type": 99 },
              { "id": 9, "attrId": 1, "resId": "Wolf", "aniClipPath": "" } ]
            """);
        // Skill 200 has no skillActon, but 201 names 200 as its initialId and has one, so the
        // message for monster 7 can point to 201 as its level 1. Skill 100 lacks skillActonPvp and
        // is reported for that, while 400 has it and is therefore asked for cdTimePvp, to go with
        // its cdTime of 900.
        Write("Config/Json/SkillsConfig.json", """
            [ { "id": 100, "initialId": 100, "skillActon": "Bite" }, { "id": 200 }, { "id": 201, "initialId": 200, "level": 1, "skillActon": "Bite" },
              { "id": 300, "initialId": 300, "skillActon": "Bite", "skillActonPvp": "", "cdTime": 900 },
              { "id": 400, "initialId": 400, "skillActon": "Bite", "skillActonPvp": "Bite", "cdTime": 900 } ]
            """);
        // The effect lists buff 5, but the row 1 of BattleEffectAttrsConfig that it uses has the
        // buff only in buffIdPvps, so nobody gets it outside of fights between heroes. It also
        // lacks hasDamage, which leaves the 0:700 of that row unused.
        Write("Config/Json/BattleEffectsConfig.json", """[{ "id": 1, "skillID": 100, "effectTargetType": 1, "attrId": 1, "buffIds": [5] }]""");
        // An entry of acs is a kind and a number with a colon between them. In 0:700 the kind is
        // 0, DamageRate, and 77 is no known kind. Because acs is there without acPvps, the same
        // line also draws the complaint about fights between heroes.
        Write("Config/Json/BattleEffectAttrsConfig.json", """
            [{ "id": 1,
               "acs": ["0:700", "77:1"],
               "buffIdPvps": [5] }]
            """);
        // Buff 5 has neither prob nor probPvp, so it never takes hold in either sort of fight.
        // Buff 7 has a prob of 1000, which is always, and so gets as far as being told that it
        // does nothing and is over at once. Both ids are one away from the 6 that Howl.lua asks
        // for, hence the suggestion of 5 or 7.
        Write("Config/Json/BuffsConfig.json", """[{ "id": 5, "buffType": 2 }, { "id": 7, "buffType": 2, "prob": 1000 }]""");
        // These rows name the skills that are checked for fights between heroes. Skill 201 has no
        // skillActonPvp either, but no row lists it, and the expected list is silent about that.
        Write("Config/Json/JobSkillsConfig.json", """[{ "skillId": 100 }, { "skillId": 300 }, { "skillId": 400 }]""");
        // The list speaks of fights between heroes only in this test, which is also the only one
        // to write a level. In WhatWasMeantOtherwiseIsNamedWhereItStands there are acs without
        // acPvps too, and no mistake is expected for them.
        Write("Config/Json/LevelsConfig.json", """[{ "id": 1, "battleType": 2 }]""");
        // The row for type 2 exists but has no statuss, so it holds no entry for type 2 itself. A
        // second buff of that type would be refused, which is what the message says.
        Write("Config/Json/BuffStatussConfig.json", """[{ "id": 2 }]""");
        // Registering the name Howl is what demands a global table Howl from the script. The
        // script sets Howling instead.
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Howl" }]""");
        // With a totalFrame of 42 the frames run from 0 to 41. The box at 41 is thus the last that
        // can fall and is reported only for its absent EffectID, while the box at 99 and the
        // startFrame 42 come too late. The logicTotalFrame of 50 is cut down to 42. The grabTag
        // needs an attack box that notes somebody under the same name, and neither box does.
        Write("Config/SkillAction/Bite.json", """
            { "logicTotalFrame": 50, "totalFrame": 42, "elementList": [
              { "type": "AttackBox", "attackBoxes": { "41": {}, "99": { "EffectID": 1 } } },
              { "type": "ShowHide", "startFrame": 42, "endFrame": 50 },
              { "type": "ShowHide", "startFrame": 9, "endFrame": 3 },
              { "type": "Combo", "comboAction": "Byte" },
              { "type": "FrameGrab", "isGrabTag": true, "grabTag": "Prey" } ] }
            """);
        // The entities are 1, 2 and 5, and phase 1 lists 1, 3 and 5: so 3 does not exist and 2
        // never appears. Entity 2 stands at 30, beyond an XSize that ends at 9. Entity 5 has a
        // wave without groups, though AddEntity needs exactly one in each wave, and its Radius is
        // in thousandths, so 1.5 puts all in one place. The action GotoDestPhase leads to 6, which
        // leaves the last phase, 2, out of reach.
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
        // The entity has no Globalid and is reported as 0. No XSize is written, so its cell and
        // the camera range from 2 to 3 both lie outside of the room. SceneBossDead holds at once
        // because no monster of type 3, a boss, is placed here.
        Write("Config/LevelScene/Path.json", """
            { "Entitys": [{ "Type": 3, "RegionType": 2, "Dir": "Right", "Position": [2.1, 0, 0] }],
              "CameraXRange": [2, 3],
              "PhaseGroups": [{ "Phases": [{ "behaviors": [{ "conditions": [{ "conditionType": "SceneBossDead" }] }] }] }] }
            """);
        // Room 2 has no RoomType and is treated as a MonsterRoom, which runs PhaseGroups, but Den
        // has only BossPhases. Path has PhaseGroups, so room 1 passes. The way from room 1 to the
        // right leads into Den, which is why Den is asked for a LeftBirthPosition.
        Write("Config/LevelRoom/Wood.json", """
            { "Rooms": [
                { "GlobalId": 1, "SceneJson": "Path", "RightDestGlobalId": 2 },
                { "GlobalId": 2, "SceneJson": "Den", "LeftDestGlobalId": 1, "RightDestGlobalId": 3 } ] }
            """);
        // Only dialogue 1 exists, so the DialogView in Den that asks for 2 is reported there with
        // 1 as the suggestion.
        Write("Lua/Language/Dialogues.lua", "return { [1] = {} }");
        Write("Lua/App/Keys.lua", "local bound = { attack = 1 }");
        Write("Lua/Language/GuideTips.lua", """return { [1] = { text = "Press {attack}", ends = "atack" } }""");
        // The level is called Wood like the file in Config/LevelRoom, and the list has no entry
        // for this file.
        Write("Lua/App/Offer.lua", """
            return { levels = {
              { name = "Wood" } } }
            """);
        // The calls are held against the members that scripts can reach: RemoveBufWithId, GiveUpp
        // and OnHurtd do not exist. GetUnitFace does exist, but it is a function of the class, and
        // the colon would pass the class itself as an additional first argument. The number 6 in
        // AddBuffWithUnit is looked up among the buffs like an id in a table.
        Write("Lua/pandora/Howl.lua", """
            local LOUD = 9
            Howling = {} function Howling:OnInit(owner) PandoraSystem.AddBuffWithUnit(owner, owner, 6, 0) end
            function Howling:OnDispse() PandoraSystem.RemoveBufWithId(1, 5) end
            function Howling:OnUpdate() BattleManager.Instance:GiveUpp(BATTLE_UNIT_EVENT.OnHurtd, PandoraSystem:GetUnitFace(1)) end
            function Howling:Yelp() return self.Yalp end
            function Howling:OnInit() self:Growll(LUOD) end
            function Howling:Growl(_) self:Growl(LOUD) end
            """);

        // The mistakes come back as a return value, and the archive is written in the same call.
        // The mistakes are examined before the archive, so a failure shows first what was found.
        var mistakes = ContentPacker.Pack(_folder + "/content", _folder + "/content.zip");

        // A mistake that is no warning would mean that one of these slips had become an error. The
        // text of the mistake is passed as the message, because a bare failed condition would not
        // say which one it was.
        Assert.All(mistakes, mistake => Assert.True(mistake.IsWarning, mistake.ToString()));
        // Some seventy warnings have been found by now, and still the archive must be there:
        // warnings alone do not stop the packing.
        Assert.True(File.Exists(_folder + "/content.zip"));
        // The whole list is compared as one string, so an additional, absent or reworded mistake
        // fails the test. Indexes in brackets count from 0, line numbers from 1. The literal takes
        // its line ends from this source file, while the mistakes are joined with a plain line
        // feed, so the source has to be saved with line feeds alone.
        Assert.Equal("""
            Animation/beast.clips.json:1: idle.keys[0].pau: there is no joint pau; perhaps paw
            Config/Json/BattleEffectAttrsConfig.json:2: [0].acs[1]: there is no BATTLE_EFFECT_ATTR_TYPE 77
            Config/Json/BattleEffectAttrsConfig.json:2: [0].acs: the hit has no numbers when heroes fight each other: acPvps is missing
            Config/Json/BattleEffectsConfig.json:1: [0].buffIds[0]: nobody gets buff 5: it is missing in buffIds of the row 1 of BattleEffectAttrsConfig
            Config/Json/BattleEffectsConfig.json:1: [0].hasDamage: without it the hit does not use its 0 DamageRate
            Config/Json/BuffStatussConfig.json:1: [0].statuss: whoever has a buff of type 2 gets none of type 2, which has no entry there in BuffStatussConfig
            Config/Json/BuffsConfig.json:1: [0].prob: nobody ever gets it: 1000 is always, 0 never
            Config/Json/BuffsConfig.json:1: [0].id: nobody gets it when heroes fight each other, though hits give it then: probPvp is missing
            Config/Json/BuffsConfig.json:1: [1].id: it does nothing: it has neither attrPropertys nor limitAbilitiys
            Config/Json/BuffsConfig.json:1: [1].duration: it is over at once: one that stays has the cycleType 1
            Config/Json/MonstersConfig.json:1: [0].aniClipPath: the clips beast lack hit, which every unit needs
            Config/Json/MonstersConfig.json:1: [0].canBeAttack: its phase is never clean: nobody can attack it
            Config/Json/MonstersConfig.json:2: [0].runAniNames[1]: there is no Animation/beast/rum; perhaps Animation/beast/run
            Config/Json/MonstersConfig.json:3: [0].attackSkillID: there is no SkillConfig 101; perhaps 100 or 201
            Config/Json/MonstersConfig.json:3: [0].skillIDs[0]: skill 100 is never cast: 100 has no preConditions
            Config/Json/MonstersConfig.json:3: [0].skillIDs[1]: skill 200 is never cast: it has no skillActon; perhaps 201, its level 1
            Config/Json/MonstersConfig.json:4: [0].staticHurtBoxSizes: 3 numbers belong here, not 2
            Config/Json/MonstersConfig.json:5: [1].resId: there is no Models/Monster/Wolff; perhaps Models/Monster/Wolf
            Config/Json/MonstersConfig.json:5: [1].aniClipPath: there is no family of clips beasts; perhaps beast
            Config/Json/MonstersConfig.json:6: [1].type: there is no MONSTER_TYPE 99: there are 0 None, 1 Common, 2 Elite, 3 Boss, 4 Summon, 5 Invisible, 6 JobSummon
            Config/Json/MonstersConfig.json:7: [2].aniClipPath: without a value here it does nothing
            Config/Json/MonstersConfig.json:7: [2].scale: without a value here it does nothing
            Config/Json/SkillsConfig.json:1: [0].id: heroes cannot use it against each other: skillActonPvp is missing
            Config/Json/SkillsConfig.json:1: [1].initialId: without a value here it does nothing
            Config/Json/SkillsConfig.json:3: [4].cdTime: it has no rest when heroes fight each other: cdTimePvp is missing
            Config/LevelRoom/Wood.json:3: Rooms[1].RoomType: a MonsterRoom runs the PhaseGroups of Den, which are missing there
            Config/LevelRoom/Wood.json:3: Rooms[1].RightDestGlobalId: there is no room 3: there are 1, 2
            Config/LevelScene/Den.json:1: CameraXRange: who stands at the end of the room is out of sight: it reaches from 0 to 9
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
            Lua/pandora/Howl.lua:1: the script must set a global table Howl, named like its file
            Lua/pandora/Howl.lua:2: there is no BuffConfig 6; perhaps 5 or 7
            Lua/pandora/Howl.lua:3: PandoraSystem has no member RemoveBufWithId
            Lua/pandora/Howl.lua:4: BattleManager.Instance has no member GiveUpp
            Lua/pandora/Howl.lua:4: BATTLE_UNIT_EVENT has no member OnHurtd
            Lua/pandora/Howl.lua:4: PandoraSystem.GetUnitFace is a function of the class: write a dot before GetUnitFace
            Models/Monster/Wolf.figure.json:1: stats: nobody reads this key
            Models/Monster/Wolf.figure.json:2: states: there is no Animation/Unit
            """, string.Join('\n', mistakes));
    }

    /// <summary>
    /// Here the references hold and the names are known, but the game makes nothing of the value,
    /// or of so small a one. Valid neighbours stand beside the slips, so that a check that reports
    /// too much fails as well.
    /// </summary>
    [Fact]
    public void WhateverNothingComesOfIsNamedWhereItStands()
    {
        // Without a hitAniName no family of clips is asked for a hit.
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        // This makes the pair of mainType 2 and subType 1 a known attribute, MaxMp. The buff that
        // raises it is therefore reported for having no effect, not for an unknown attribute.
        Write("Config/Json/AttributeListingsConfig.json", """[{ "id": 2, "subId": 1 }]""");
        // Of the two limits only the second, 6, is reported as BeBreak, so 4 must pass. The
        // duration of 500 ms passes too, while the next test has one of 5 that does not.
        Write("Config/Json/BuffsConfig.json", """
            [{ "id": 1, "buffType": 51, "prob": 1000, "duration": 500, "limitAbilitiys": [4, 6],
               "attrPropertys": [{ "mainType": 2, "subType": 1, "value": 9 }] }]
            """);
        // The entry of type 51 for itself spares the buff the complaint that the first test
        // expects for type 2.
        Write("Config/Json/BuffStatussConfig.json", """[{ "id": 51, "statuss": [{ "type": 51, "value": 1 }] }]""");
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Bare" }]""");
        Write("Config/Json/DestructsConfig.json", """[{ "id": 1 }]""");
        // The radius in this table is in ten-millionths: 20000 is 0.002 m and is reported,
        // 20000000 is 2 m and passes. The third row has the good radius but no swapType, so the
        // radius counts for nothing.
        Write("Config/Json/UnitCreatersConfig.json", """
            [ { "id": 1, "entityType": 2, "entityConfigId": 1, "swapType": 1, "radius": 20000 },
              { "id": 2, "entityType": 2, "entityConfigId": 1, "swapType": 1, "radius": 20000000 },
              { "id": 3, "entityType": 2, "entityConfigId": 1, "radius": 20000000 } ]
            """);
        // A DESTRUCTIBLE in a skill names a row of this table, and its relatedId names the row of
        // DestructsConfig. For Sow.json the way is from entityId 1 to this row and on to destruct
        // 1, so all its references hold.
        Write("Config/Json/SummonsConfig.json", """[{ "id": 1, "relatedId": 1 }]""");
        // Lengths are in ten-thousandths here, unlike in UnitCreatersConfig: 2 is 0.0002 m and the
        // speed of 500 is 0.05 m. The timeLife of -1 is not reported.
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "type": 6, "timeLife": -1, "shapeParams": [2], "shapeSpeed": 500 }]""");
        // The rest of the room is in order, so that the portal is all that is named: the entity
        // stands within XSize, a phase lists it, and the camera range lies inside the room.
        Write("Config/LevelScene/Gate.json", """
            { "XSize": [0, 9], "YSize": [0, 9], "CameraXRange": [4, 5], "Entitys": [{ "Globalid": 1, "Type": 3, "RegionType": 7, "Resid": 1, "Position": [3, 0, 3] }], "PhaseGroups": [{ "Phases": [{ "entityIds": [1] }] }] }
            """);
        // The five summons cover the cases of radius. The first is too small at 2, and the second
        // has none and is reported as 1, the value that then counts. The third is 2 m at 20000 and
        // passes, the fourth has a radius without the circle it belongs to, and the fifth has
        // neither and passes.
        Write("Config/SkillAction/Sow.json", """
            { "name": "Sow", "logicTotalFrame": 9, "totalFrame": 9, "elementList": [{ "type": "Summon", "startFrame": 1, "endFrame": 5, "data": {
                "1": { "entityType": "DESTRUCTIBLE", "entityId": 1, "swapAreaType": "CIRCLE_SWAP", "radius": 2 },
                "2": { "entityType": "DESTRUCTIBLE", "entityId": 1, "swapAreaType": "CIRCLE_SWAP" },
                "3": { "entityType": "DESTRUCTIBLE", "entityId": 1, "swapAreaType": "CIRCLE_SWAP", "radius": 20000 },
                "4": { "entityType": "DESTRUCTIBLE", "entityId": 1, "radius": 20000 },
                "5": { "entityType": "DESTRUCTIBLE", "entityId": 1 } } }] }
            """);
        // Jump and Grabed are reported as states that never occur, so a condition that waits for
        // either can never turn true.
        Write("Ai/Hop.xml", """
            <tree><loop><sequence>
              <condition call="Condition_GetCurState(Self)" is="Jump"/>
              <condition call="Condition_IsEnterState(Grabed)" is="true"/>
            </sequence></loop></tree>
            """);
        // Bare sets a global table with the name of its file, so it is spared what the first test
        // expects for Howl.
        Write("Lua/pandora/Bare.lua", """
            Bare = {} function Bare:new() return self end
            function Bare:OnInit(owner)
              PandoraSystem.RegisterUnitEvent(owner, BATTLE_UNIT_EVENT.OnLuaPutOffEquip, self, function() end)
              PandoraSystem.SetUnitStateAbility(owner, UNIT_ABILITY_TYPE.Block, false)
            end
            """);

        // Only the texts are compared here. That such mistakes are warnings and leave the archive
        // in place is checked in the first test.
        Assert.Equal("""
            Ai/Hop.xml:2: Jump never occurs
            Ai/Hop.xml:3: Grabed never occurs
            Config/Json/BuffsConfig.json:1: [0].limitAbilitiys[1]: BeBreak has no effect
            Config/Json/BuffsConfig.json:2: [0].attrPropertys[0].value: MaxMp has no effect
            Config/Json/SceneRegionsConfig.json:1: [0].type: NextStagePortal leads nowhere
            Config/Json/SceneRegionsConfig.json:1: [0].shapeParams[0]: 2 is too small: lengths here are in ten-thousandths, 10000 for a metre
            Config/Json/SceneRegionsConfig.json:1: [0].shapeSpeed: 500 is too small: lengths here are in ten-thousandths, 10000 for a metre
            Config/Json/UnitCreatersConfig.json:1: [0].radius: 20000 is too small: this radius is in ten-millionths, 10000000 for a metre
            Config/Json/UnitCreatersConfig.json:3: [2].radius: it counts only with swapType CIRCLE_SWAP
            Config/LevelScene/Gate.json:1: Entitys[0].RegionType: BackToTownPortal leads nowhere
            Config/SkillAction/Sow.json:2: elementList[0].data.1.radius: 2 is too small: lengths here are in ten-thousandths, 10000 for a metre
            Config/SkillAction/Sow.json:3: elementList[0].data.2.radius: 1 is too small: lengths here are in ten-thousandths, 10000 for a metre
            Config/SkillAction/Sow.json:5: elementList[0].data.4.radius: it counts only with swapAreaType CIRCLE_SWAP
            """, string.Join('\n', ContentPacker.Pack(_folder + "/content", _folder + "/content.zip")));
    }

    /// <summary>
    /// The values here would have an effect, but another than the one they look written for: a
    /// wrong unit, two ends exchanged, or a number in a place where another belongs.
    /// </summary>
    [Fact]
    public void WhatWasMeantOtherwiseIsNamedWhereItStands()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        // The attribute 4/0 is a rate and the attribute 2/2 a whole number. The same kind of value
        // in a buff is judged differently by this: a rate takes shares such as 0.05, a whole
        // number takes a share only with the numType 1.
        Write("Config/Json/AttributeListingsConfig.json", """[{ "id": 2, "subId": 2 }, { "id": 4, "subId": 0, "isRate": true }]""");
        // A value of -33 for a rate would be minus 3300 %, so its size is reported even though it
        // is negative. The two values of 0.15 differ only in numType: the first adds nothing to a
        // whole number, the second is a share and passes. Type 9 works through heartbeats and has
        // no interval for them. The last buff stays because of cycleType 1, so its duration does
        // not count.
        Write("Config/Json/BuffsConfig.json", """
            [ { "id": 1, "buffType": 17, "prob": 1000, "duration": 5, "attrPropertys": [
                  { "mainType": 4, "subType": 0, "value": -33 },
                  { "mainType": 2, "subType": 2, "value": 0.15 },
                  { "mainType": 2, "subType": 2, "value": 0.15, "numType": 1 }] },
              { "id": 2, "buffType": 9, "prob": 1000, "duration": 5000 },
              { "id": 3, "buffType": 16, "prob": 1000, "cycleType": 1, "duration": 5000 } ]
            """);
        // Each of the three types has an entry for all three, itself included, so that this table
        // adds nothing to the list.
        Write("Config/Json/BuffStatussConfig.json", """
            [ { "id": 9, "statuss": [{ "type": 9, "value": 1 }, { "type": 16, "value": 1 }, { "type": 17, "value": 1 }] },
              { "id": 16, "statuss": [{ "type": 9, "value": 1 }, { "type": 16, "value": 1 }, { "type": 17, "value": 1 }] },
              { "id": 17, "statuss": [{ "type": 9, "value": 1 }, { "type": 16, "value": 1 }, { "type": 17, "value": 1 }] } ]
            """);
        // The two effects fail in opposite ways: the first has a number of the kind 6 but no
        // hitFloat to use it, the second has hitFloat but no such number. The atkType 2 is a blow
        // by magic, which is why the attributes of monsters 7 and 8, who both have skill 100, are
        // asked for a magicAtk.
        Write("Config/Json/BattleEffectsConfig.json", """
            [ { "id": 1, "skillID": 100, "effectTargetType": 1, "attrId": 1, "hasDamage": true, "damageEffect": { "atkType": 2 } },
              { "id": 2, "skillID": 100, "effectTargetType": 1, "attrId": 2, "hitFloat": true } ]
            """);
        // The numbers are in thousandths, so 1.3 would be next to nothing where 1300 is 1.3. A
        // push takes the kinds 4 and 5 together, and only 4 is there. The second row holds two
        // numbers of the kind 2, of which 300 counts and 400 does not, and it serves skill 200
        // alone.
        Write("Config/Json/BattleEffectAttrsConfig.json", """
            [ { "id": 1, "acs": ["0:1.3", "4:300", "6:7000"] },
              { "id": 2, "skillId": 200, "acs": ["2:300", "2:400"] } ]
            """);
        // An initialId must be the id less the level: 201 at level 1 gives 200, which fits, but
        // 500 without a level gives 500 and not the 100 written here. For the same reason
        // interruptSkills cannot name 201, as that is a level of 200. The minCD of 3000 exceeds
        // the cdTime of 2000. Skill 500 leads on to 600, which lacks the qtePandoraId that would
        // show it or end the wait.
        Write("Config/Json/SkillsConfig.json", """
            [ { "id": 100, "initialId": 100, "preConditions": [1], "skillActon": "Bite", "guideTime": 900, "cdTime": 2000, "minCD": 3000 },
              { "id": 200, "initialId": 200, "preConditions": [1] },
              { "id": 201, "initialId": 200, "level": 1, "skillActon": "Bite",
                "interruptSkills": [201] },
              { "id": 500, "initialId": 100, "preConditions": [1], "skillActon": "Bite", "qteSkillId": 600 },
              { "id": 600, "initialId": 600, "preConditions": [1], "skillActon": "Bite", "isQteSkill": true } ]
            """);
        // The levels of a skill are rows of SkillsConfig with the same initialId. For 200 there is
        // only 201 with level 1, so a skillMaxLv of 2 goes one too far.
        Write("Config/Json/JobSkillsConfig.json", """[{ "skillId": 200, "skillMaxLv": 2 }]""");
        // The maxLv of 9 comes after 20, and the entries have to rise.
        Write("Config/Json/UnitAttrLvIntervalsConfig.json", """[{ "id": 1, "intervals": [{ "maxLv": 20 }, { "maxLv": 9 }] }]""");
        Write("Config/Json/EquipsConfig.json", """[{ "id": 3, "modelResId": "Fang" }]""");
        Write("Models/Weapon/Fang.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        // The relatedId 7 is a monster, so an entityType of DESTRUCTIBLE that uses this row finds
        // no destruct.
        Write("Config/Json/SummonsConfig.json", """[{ "id": 1, "relatedId": 7 }]""");
        // Both monsters share this row, so the absent magicAtk is reported twice, once for each. A
        // dodgeRate of 8 would be 800 %.
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9, "phyAtk": 5, "dodgeRate": 8 }]""");
        // Monster 7 has only skill 100, while its tree Hunt asks whether 200 is ready. This is
        // reported here at aiMod, since the same tree could serve another monster.
        Write("Config/Json/MonstersConfig.json", """
            [ { "id": 7, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast",
                "attackSkillID": 100,
                "aiMod": "Hunt" },
              { "id": 8, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "bird", "aiMod": "Once",
                "skillIDs": [100], "weaponLocator": 3 } ]
            """);
        // The warning lies in Effect/Warn/ and starts in frame 31 of Bite.json, the very frame in
        // which the box strikes, so nobody could heed it.
        Write("Effect/Warn/Bite.effect.json", """{ "ms": 100, "parts": [{ "flash": [1, 2] }] }""");
        Write("Models/Monster/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1 } }""");
        Write("Animation/bird.clips.json", """{ "idle": { "length": 1 } }""");
        // Frames are measured against the element here, not against the timeline: 16 is a valid
        // frame of 40, but lies before the 20 at which its element starts, and 3 lies before 5.
        // The Size is in metres, unlike the lengths in the tables. The three summons show how
        // entityId changes its meaning: for MONSTER and DESTRUCTIBLE it is a row of SummonsConfig,
        // for SkillFreeMonster it is the monster itself, so 7 is right only in the last.
        Write("Config/SkillAction/Bite.json", """
            { "name": "Bite", "logicTotalFrame": 30, "totalFrame": 40, "elementList": [
              { "type": "Animation", "res": "idle", "clipPath": "bird", "startFrame": 0, "endFrame": 9 },
              { "type": "AttackBox", "startFrame": 20, "endFrame": 35, "attackBoxes": {
                  "16": { "EffectID": 1 },
                  "31": { "EffectID": 2, "Size": [18000, 1, 1] } } },
              { "type": "FrameGrab", "startFrame": 5, "endFrame": 9, "isEmptyBreak": true, "emptyBreakFrame": 3 },
              { "type": "Effect", "path": "Warn/Bite", "attachType": "GameObj", "attachPoint": "Bind_RWeapon", "startFrame": 31, "endFrame": 35 },
              { "type": "Summon", "startFrame": 1, "endFrame": 3, "data": {
                  "1": { "entityType": "MONSTER", "entityId": 7 },
                  "2": { "entityType": "DESTRUCTIBLE", "entityId": 1 },
                  "3": { "entityType": "SkillFreeMonster", "entityId": 7 } } } ] }
            """);
        // The name differs from that of the file. A file without any name, like Bite.json in the
        // first test, is not reported for it.
        Write("Config/SkillAction/Snap.json", """{ "name": "Bite", "logicTotalFrame": 9, "totalFrame": 9 }""");
        // The tree has no loop and does not end in a skill or a change of tree, as Bomb and Woken
        // do in the next test.
        Write("Ai/Once.xml", "<tree><condition call=\"Condition_HasTarget()\" is=\"true\"/></tree>");
        // Several mistakes come from two nodes together. The conditions above 9000 and below 7000
        // can never hold at once. The tree asks for skill 200 and casts 100, with 600 as the least
        // and 300 as the most. The second action follows the first without a wait, so only one of
        // them is done. The last action keeps 13000 away, though the conditions before it hold
        // only nearer than 2.
        Write("Ai/Hunt.xml", """
            <tree><loop><sequence>
              <condition call="Condition_GetCustomField(hungry)" above="0"/>
              <condition call="Condition_DistanceByX()" below="2"/>
              <condition call="Condition_DistanceByZ()" above="9000"/>
              <condition call="Condition_DistanceByZ()" below="7000"/>
              <condition call="Condition_GetRandomRange(0, 1)" below="60"/>
              <condition call="Condition_CheckAttr(Hp, Self)" below="500"/>
              <condition call="Condition_TargetAttackerCount(0)" below="0"/>
              <condition call="Condition_IsCanUseSkill(200, false)" is="true"/>
              <action call="Action_MonsterUseSkill(100, 600, 300)"/>
              <action call="Action_HeroAttack(0, 0, 0)"/><wait/>
              <action call="Action_AddBuff(4, 0, Self)"/>
              <action call="Action_Near(400, 900, true, 13000, 5000, 5000)"/>
            </sequence></loop><on event="howl"><wait/></on></tree>
            """);

        var mistakes = ContentPacker.Pack(_folder + "/content", _folder + "/content.zip");

        // As in the first test, none of these slips may count as an error.
        Assert.All(mistakes, mistake => Assert.True(mistake.IsWarning, mistake.ToString()));
        Assert.Equal("""
            Ai/Hunt.xml:2: nobody sets the field hungry
            Ai/Hunt.xml:3: 2 is too small: lengths here are in ten-thousandths, 10000 for a metre
            Ai/Hunt.xml:5: nothing is above 9000 and below 7000
            Ai/Hunt.xml:6: 60 lies outside of what it draws, which is 0 to 1
            Ai/Hunt.xml:7: 500 is too large: Hp is in per cent
            Ai/Hunt.xml:8: no number is below 0
            Ai/Hunt.xml:10: 600 is the least here and 300 the most: they are exchanged
            Ai/Hunt.xml:10: it casts 100, but has asked whether 200 is ready
            Ai/Hunt.xml:11: only heroes can do this: the trees of heroes lie in Ai/Player/
            Ai/Hunt.xml:11: a <wait/> is missing before it: of two actions at once only one is done
            Ai/Hunt.xml:12: there is no BuffConfig 4
            Ai/Hunt.xml:13: it keeps 13000 away from its target, and does all else from nearer than 2
            Ai/Hunt.xml:14: no script sends the event howl
            Ai/Once.xml:1: whoever has this tree thinks only once: it has no <loop>
            Config/Json/BattleEffectAttrsConfig.json:1: [0].acs[0]: 1.3 is too small: it is in thousandths, 1000 for 1
            Config/Json/BattleEffectAttrsConfig.json:1: [0].acs: a push needs both a distance, 4, and a speed, 5
            Config/Json/BattleEffectAttrsConfig.json:2: [1].skillId: only skill 200 has these numbers: the row for all others, without a skillId, is missing
            Config/Json/BattleEffectAttrsConfig.json:2: [1].acs[1]: only the first number of the kind 2 counts
            Config/Json/BattleEffectsConfig.json:1: [0].hitFloat: without it the hit does not use its 6 HitFloatYForce
            Config/Json/BattleEffectsConfig.json:2: [1].hitFloat: it needs a number in the row 2 of BattleEffectAttrsConfig, such as 6 HitFloatYForce
            Config/Json/BuffsConfig.json:1: [0].duration: 5 is too small: times here are in ms, 1000 for a second
            Config/Json/BuffsConfig.json:2: [0].attrPropertys[0].value: -33 is too large: it is a share, 0.05 for 5 %
            Config/Json/BuffsConfig.json:3: [0].attrPropertys[1].value: it adds nothing: this attribute is a whole number, and a share of it has the numType 1
            Config/Json/BuffsConfig.json:5: [1].heartInterval: without heartbeats a buff of this type does nothing
            Config/Json/BuffsConfig.json:6: [2].duration: it counts only with cycleType Time
            Config/Json/BuffsConfig.json:6: [2].id: it does nothing: it has neither attrPropertys nor limitAbilitiys
            Config/Json/JobSkillsConfig.json:1: [0].skillMaxLv: skill 200 has no level 2
            Config/Json/MonstersConfig.json:3: [0].aiMod: its tree Hunt asks for the skill 200, which it does not have
            Config/Json/SkillsConfig.json:1: [0].minCD: it cannot be more than cdTime, which is 2000
            Config/Json/SkillsConfig.json:1: [0].guideTime: it counts only with isGuideSkill
            Config/Json/SkillsConfig.json:4: [2].interruptSkills[0]: there is no initialId 201; perhaps 200
            Config/Json/SkillsConfig.json:5: [3].initialId: 500 belongs here, id less level
            Config/Json/SkillsConfig.json:6: [4].isQteSkill: the button is dead after the first cast: without a qtePandoraId nothing shows this follow-up, or ends the wait for it
            Config/Json/UnitAttrLvIntervalsConfig.json:1: [0].intervals[1]: the entries stand in the order of maxLv, the smallest first
            Config/Json/UnitAttrsConfig.json:1: [0].dodgeRate: 8 is too large: it is a share, 0.05 for 5 %
            Config/Json/UnitAttrsConfig.json:1: [0].magicAtk: monster 7 strikes by magic, which counts for nothing without it
            Config/Json/UnitAttrsConfig.json:1: [0].magicAtk: monster 8 strikes by magic, which counts for nothing without it
            Config/SkillAction/Bite.json:4: elementList[1].attackBoxes.16: frame 16 lies outside of the element, which lasts from 20 to 35
            Config/SkillAction/Bite.json:5: elementList[1].attackBoxes.31.Size[0]: 18000 is too large: it is in metres
            Config/SkillAction/Bite.json:6: elementList[2].emptyBreakFrame: frame 3 lies outside of the element, which lasts from 5 to 9
            Config/SkillAction/Bite.json:7: elementList[3].startFrame: it warns too late: the blow has fallen in frame 31
            Config/SkillAction/Bite.json:9: elementList[4].data.1.entityId: there is no SummonConfig 7: with the entityType 6 SkillFreeMonster it is MonsterConfig 7
            Config/SkillAction/Bite.json:10: elementList[4].data.2.entityType: the row 1 of SummonsConfig names 7, which is no DestructConfig
            Config/SkillAction/Snap.json:1: name: Snap belongs here: the log would speak of another file
            """, string.Join('\n', mistakes));
    }

    /// <summary>
    /// Each oddity here resembles a slip of the other tests but has a reason to be right. A check
    /// that is made stricter shows its false alarms here, and what makes a case valid often stands
    /// in another of the files.
    /// </summary>
    [Fact]
    public void WhatIsOnlyUnusualIsNotNamed()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        // A share of 1 is 100 % and passes, unlike the dodgeRate of 8 before. No magicAtk is asked
        // for, since no effect here strikes by magic.
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9, "moveSpeedRate": 1 }]""");
        // Group 1 brings the ally and group 2 the boss of Den.
        Write("Config/Json/MonsterGroupsConfig.json", """[{ "id": 1, "monsters": [1] }, { "id": 2, "monsters": [2] }]""");
        // Skill 300 has no preConditions, which the first test reports for skill 100. Here
        // Bell.lua casts 300 itself with FreeSkill.
        Write("Config/Json/SkillsConfig.json", """
            [ { "id": 300, "initialId": 300, "skillActon": "Knell", "hightLimit": 1 },
              { "id": 400, "initialId": 400, "skillActon": "Knell", "preConditions": [1] }, { "id": 500, "initialId": 500, "skillActon": "Knell", "preConditions": [1] } ]
            """);
        // Rare, and of use to whoever is not to be frozen.
        Write("Config/Json/BuffsConfig.json", """[{ "id": 1, "buffType": 1, "prob": 5, "cycleType": 1 }, { "id": 2, "buffType": 13, "prob": 1000, "duration": 900 }]""");
        // The entry for 13 in the first row has no value. It is there all the same, so the refusal
        // counts as meant, while the first test has no entry at all.
        Write("Config/Json/BuffStatussConfig.json", """
            [{ "id": 1, "statuss": [{ "type": 1, "value": 1 }, { "type": 13 }] }, { "id": 13, "statuss": [{ "type": 1, "value": 1 }, { "type": 13, "value": 1 }] }]
            """);
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Bell" }]""");
        // The chain runs from the region through its pandoraId 1 to this row, and through scriptId
        // 1 to the script Bell.
        Write("Config/Json/BattlePandorasConfig.json", """[{ "id": 1, "scriptId": 1 }]""");
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "validTimeLife": -1, "timeLife": -1, "pandoraId": 1 }]""");
        // The tag rope needs no box that notes it, because isGrabTag is false. Both warnings begin
        // in frame 0 and are over when their blows fall, in the frames 3 and 6. The larger mark
        // goes with the box that is larger and set off from the caster.
        Write("Config/SkillAction/Knell.json", """
            { "totalFrame": 9, "logicTotalFrame": 9, "elementList": [{ "type": "FrameGrab", "startFrame": 1, "endFrame": 5, "isGrabTag": false, "grabTag": "rope" }, { "type": "Animation", "res": "idle", "clipPath": "beast", "endFrame": 8 },
              { "type": "Effect", "path": "Near", "startFrame": 0, "endFrame": 3 }, { "type": "Effect", "path": "Far", "startFrame": 0, "endFrame": 6 },
              { "type": "AttackBox", "attackBoxes": { "3": { "EffectID": 1 }, "6": { "EffectID": 1, "Offset": [4, 0, 0], "Size": [8, 1, 1] } } }] }
            """);
        Write("Effect/Near.effect.json", """{ "ms": 100, "parts": [{ "mark": [1, 1], "warn": true }] }""");
        Write("Effect/Far.effect.json", """{ "ms": 200, "parts": [{ "mark": [8, 8], "warn": true }] }""");
        Write("Config/Json/BattleEffectsConfig.json", """[{ "id": 1, "skillID": 300, "effectTargetType": 1, "attrId": 1 }]""");
        // The row has no acs, so an effect without hasDamage leaves no number unused.
        Write("Config/Json/BattleEffectAttrsConfig.json", """[{ "id": 1 }]""");
        Write("Models/Monster/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        // Families that are built alike share their timelines.
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1, "keys": [{ "at": 0, "paw": [1] }] } }""");
        Write("Animation/hound.clips.json", """{ "idle": { "length": 1, "keys": [{ "at": 0, "paw": [2] }] } }""");
        // Monster 2 has the type 3 and canBeAttack, so SceneBossDead in Den can come true. Monster
        // 4 has the tree Pack but lacks its skill 400, which is allowed because Pack has a way for
        // that case. The others vary the trees: Bomb and Woken do without a loop.
        Write("Config/Json/MonstersConfig.json", """
            [ { "id": 1, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "hound", "camp": 1, "skillIDs": [300] },
              { "id": 2, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "type": 3, "canBeAttack": true, "staticHurtBoxSizes": [1, 1, 1], "hpLock": 1, "birthAniPlayTime": 1 },
              { "id": 3, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "skillIDs": [400, 500], "aiMod": "Pack", "walkSpeed": 0 },
              { "id": 4, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "skillIDs": [500], "aiMod": "Pack", "walkSpeed": 1 },
              { "id": 5, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "skillIDs": [500], "aiMod": "Bomb" },
              { "id": 6, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "skillIDs": [400, 500], "aiMod": "Woken", "walkSpeed": 1 } ]
            """);
        // Thinking once is enough here: the tree casts its skill and is done.
        Write("Ai/Bomb.xml", """<tree><sequence><action call="Action_MonsterUseSkill(500, 0, 0)"/><wait/></sequence></tree>""");
        // It has no loop of its own, but it hands over to Pack, which has one.
        Write("Ai/Woken.xml", """<tree><sequence><condition call="Condition_HasTarget()" is="true"/><action call="Action_ChangeBT(Pack)"/></sequence></tree>""");
        // The tree serves monsters with and without skill 400. Whoever lacks it takes the branch
        // where the answer is false and casts 500, so asking for it is no slip, unlike in Hunt. In
        // the first branch 500 follows 400 after a wait without a question of its own. The
        // distance of 13000 in Action_Near stands in another branch than the condition below 9000,
        // so they do not contradict each other.
        Write("Ai/Pack.xml", """
            <tree><loop><selector>
              <sequence><condition call="Condition_IsCanUseSkill(400, false)" is="true"/><action call="Action_MonsterUseSkill(400, 0, 0)"/><wait/><action call="Action_MonsterUseSkill(500, 0, 0)"/><wait/></sequence>
              <sequence><condition call="Condition_IsCanUseSkill(400, false)" is="false"/><action call="Action_MonsterUseSkill(500, 0, 0)"/><wait/></sequence>
              <sequence><condition call="Condition_DistanceByX()" below="9000"/><action call="Action_KeepStill(300, 600, 0)"/><wait/></sequence>
              <action call="Action_Near(400, 900, true, 13000, 5000, 5000)"/>
            </selector></loop></tree>
            """);
        // The numbers under life exceed ms, which passes in an effect that loops.
        Write("Effect/Mist.effect.json", """{ "ms": 900, "loop": true, "parts": [{ "stream": 9, "life": [1500, 2500] }] }""");
        // Nobody need fall here but a boss that a script calls; an ally comes along, and a region comes to the hero. A written weight of 0 is meant.
        Write("Config/LevelScene/Den.json", """
            { "XSize": [0, 9], "YSize": [0, 9], "CameraXRange": [4, 4], "Entitys": [
                { "Globalid": 1, "Type": 1, "Position": [3, 0, 3], "SwapType": "CIRCLE_SWAP", "Waves": [{ "Groups": [{ "ID": 1 }] }] },
                { "Globalid": 2, "Type": 1, "Position": [3, 0, 3], "Waves": [{ "Groups": [{ "ID": 2, "Weight": 1 }, { "ID": 2, "Weight": 0 }] }] },
                { "Globalid": 3, "Type": 3, "RegionType": 10, "Resid": 1, "Position": [-30, 0, 3] } ],
              "BossPhases": [
                { "GlobalId": 1, "entityIds": [1, 2, 3], "behaviors": [{ "enterCondition": [{ "isCustom": true, "customEvent": "Tolled3" }], "actionList": [{ "actionType": "GotoDestPhase", "intParams": [2] }] }] },
                { "GlobalId": 2, "behaviors": [{ "enterCondition": [{ "enterCondition": "SceneBossDead" }, { "enterCondition": "MonsterHp", "intParams": [2, 50] }] }] } ] }
            """);
        // No row of BattlePandoraScriptsConfig names Ringer, so it may return a local table rather
        // than set a global one. It and Bell also require each other.
        Write("Lua/pandora/Ringer.lua", """
            local Ringer = { Swing = function(self) return self end }
            require "pandora.Bell"
            return Ringer
            """);
        // Bell is a global from another script, and text is a parameter about which nothing is
        // known, so neither call may be reported.
        Write("Lua/Views/BellView.lua", "return function(text) return text:gsub('{0}', Bell:Remaining()) end");
        Write("Lua/Language/English.lua", "return { Bell_Tolls = '{0} times' }");
        // The script reaches its members in ways that a plain search for definitions would not
        // find: RingHigh is put together in a loop, self.after is a method held in a field, HIGH
        // and LOW are set in one statement, BELLS comes through _G, and title is called only if it
        // is there. The calls inside the block comment do not count. The event is put together
        // from Tolled and a uid, which must be enough for the Tolled3 that Den waits for.
        Write("Lua/pandora/Bell.lua", """
            local Stack = require "pandora.Ringer"
            Bell = { new = function(self) return setmetatable({}, { __index = self }) end }
            HIGH, LOW = 1, 2
            _G.BELLS = { count = 1 }
            local function ring(args) return BELLS.count + args.times end
            --[[ self:Nothing() is
                 what self:Nowhere() does ]]
            for _, tone in ipairs { "High", "Low" } do Bell["Ring" .. tone] = function() return HIGH + LOW end end
            function Bell:OnInit(owner, uid)
              if owner then self.after, self.uid = self.Remaining, uid end
              self:after()
              self:RingHigh()
              self["On" .. uid](self)
              self.rings = ring { times = 3 }
              self.at = self.uid:find("a")
              Stack:Swing()
              PandoraSystem.SendScenePhaseCustomEvent("Tolled" .. uid)
              PandoraSystem.FreeSkill(owner, 300)
              PandoraSystem.ForceSetPosition(owner, 0, 0, 0)
            end
            function Bell:Remaining() return 3 end
            function Bell:OnNoon() end
            function Bell:Describe() if self.title then self:title() end end
            """);
        // The mistakes are turned into text first, so that a failure prints the false alarms in
        // words.
        Assert.Empty(ContentPacker.Pack(_folder + "/content", _folder + "/content.zip").Select(mistake => mistake.ToString()));
    }

    /// <summary>
    /// The path is relative to the content folder and uses forward slashes, as the expected lists
    /// do. Writing the same path twice in one test replaces the first text.
    /// </summary>
    private void Write(string path, string text)
    {
        string file = $"{_folder}/content/{path}";
        // File.WriteAllText does not create folders, so they come first. CreateDirectory makes the
        // whole chain and does nothing if it exists, which lets many files share a folder. The
        // path always has a parent, so the name of the directory is not null.
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
