namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>
/// Adds battle scripts that call random game functions. When a script starts, it can modify the unit that owns it. When the script ends, it reverts the
/// modification.
/// </summary>
public sealed class ScriptGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Scripts";

    /// <summary>The name prefix of scripts that end by themselves. The tests wait until these scripts have ended.</summary>
    public const string SelfTerminatingScriptPrefix = "Trial";

    private const int Count = 6, MaxMonsters = 40;

    public static int ChooseId(RandomSource random) => random.NextInRange(1, Count);

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        for (int id = 1; id <= Count; id++)
        {
            content.Add(new BattlePandoraConfig { id = id, scriptId = id });
            content.Add(new BattlePandoraScriptConfig
            {
                id = id,
                scriptName = SelfTerminatingScriptPrefix + id,
                limitNum = random.NextInRange(1, 4),
                isReplace = random.RollPercentChance(30),
                isOverlay = random.RollPercentChance(30),
                isFrameUpdate = random.RollPercentChance(60),
                isOpenBroadcast = random.RollPercentChance(30),
            });
            content[$"Lua/pandora/Trial{id}.lua"] = CreateScript(id, content, random);
        }
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        if (random.RollPercentChance(3))
            battle.ChooseLivingFighter(random)?.PandoraController.OpenPandora(null, ChooseId(random));
        if (random.RollPercentChance(1) && battle.ChooseLivingFighter(random) is { } owner
            && owner.PandoraController.GetAllPandoraScripts() is [var script, ..])
            owner.PandoraController.FinishPandora(script.Uid);
    }

    private static string CreateScript(int id, RandomBattleContent content, RandomSource random)
    {
        var (begin, end) = CreateReversibleChange();
        var eventType = random.Choose(BATTLE_UNIT_EVENT.OnHurted, BATTLE_UNIT_EVENT.OnLuaHurtTarget, BATTLE_UNIT_EVENT.OnLuaFreeSkill,
            BATTLE_UNIT_EVENT.OnBuffAdd);
        return $$"""
            Trial{{id}} = {}
            Trial{{id}}.__index = Trial{{id}}
            local function other(o)
              local enemy = PandoraSystem.GetClosestEnemy(o, 100000, false, false)
              return enemy > 0 and enemy or o
            end
            function Trial{{id}}:new() return setmetatable({}, self) end
            function Trial{{id}}:OnInit(o, uid)
              self.owner, self.uid = o, uid
              {{begin}}
              PandoraSystem.RegisterUnitEvent(o, {{(int)eventType}}, self, self.Hear)
              PandoraSystem.AddUnitTimer(o, "end" .. uid, {{random.NextInRange(100, 2000)}}, self, self.Finish)
            end
            function Trial{{id}}:Finish() PandoraSystem.FinishPandora(self.owner, self.uid) end
            function Trial{{id}}:Hear()
              if self.heard then return end
              self.heard = true
              local o = self.owner
              {{CreateRandomCalls()}}
            end
            function Trial{{id}}:OnUpdate()
              if BattleRandom.RandomRange(0, 100) < 5 then
                local o = self.owner
                {{CreateRandomCalls()}}
              end
            end
            function Trial{{id}}:AddConfig() end
            function Trial{{id}}:DelConfig() end
            function Trial{{id}}:OnDispose()
              local o = self.owner
              {{end}}
              PandoraSystem.RemoveUnitEvents(o, self)
              PandoraSystem.DestroyUnitTimer(o, self)
            end
            """;

        (string, string) CreateReversibleChange()
        {
            int value = random.NextInRange(5, 90), skill = SkillGenerator.GetBaseSkillId(random.NextBelow(4));
            var changed = random.Choose(BATTLE_HIGH_ATTR.PhyAtk, BATTLE_HIGH_ATTR.MagicDef, BATTLE_HIGH_ATTR.MaxHp);
            string attribute = $"{(int)BATTLE_ATTR_TYPE.HighAttr}, {(int)changed}, {value}, {random.Choose(0, 3)}";
            var ability = random.Choose(UNIT_ABILITY_TYPE.BeGrab, UNIT_ABILITY_TYPE.FloatUp, UNIT_ABILITY_TYPE.BeTargeted);
            return random.Choose(
                ($"PandoraSystem.ChangeAttr(o, true, {attribute})", $"PandoraSystem.ChangeAttr(o, false, {attribute})"),
                ($"PandoraSystem.SetUnitStateAbility(o, {(int)ability}, false)", $"PandoraSystem.SetUnitStateAbility(o, {(int)ability}, true)"),
                ($"PandoraSystem.ChangeUnitSkillExtraPlaySpeed(o, {skill}, {value}, true)",
                    $"PandoraSystem.ChangeUnitSkillExtraPlaySpeed(o, {skill}, {value}, false)"),
                ("", ""));
        }

        string CreateRandomCalls() => string.Join('\n', random.CreateArray(1, 3, () => random.Choose(
            $"PandoraSystem.AddBuffWithUnit(o, o, {content.ChooseId<BuffConfig>(random)}, 0, {{}})",
            $"PandoraSystem.AddBuffWithUnit(other(o), o, {content.ChooseId<BuffConfig>(random)}, 0, {{}})",
            $"PandoraSystem.AddUnitShield(o, {random.NextInRange(50, 900)}, {random.NextInRange(100, 1500)}, {random.NextInRange(10, 100)})",
            $"PandoraSystem.RecoverHp(o, o, {random.NextInRange(10, 400)}, {(random.RollPercentChance(50) ? "true" : "false")})",
            $"PandoraSystem.AddExtraDamage(o, other(o), {random.NextInRange(10, 400)})",
            $"PandoraSystem.ReduceSkillCd(o, {SkillGenerator.GetBaseSkillId(random.NextBelow(4))}, {random.NextInRange(50, 900)})",
            $"PandoraSystem.SetSoftSkillCount(o, {random.NextBelow(3)})",
            $"PandoraSystem.AddRuneWithUnit(o, {random.NextInRange(1, 3)}, 1)",
            $"PandoraSystem.ChangeUnitCurAngry(o, {random.NextInRange(5, 60)}, true)",
            $"PandoraSystem.MoveToTargetBack(o, {random.NextInRange(5000, 20000)}, other(o))",
            CreateSummonCall(SummonGenerator.FirstSummonMonsterId + random.NextBelow(SummonGenerator.SummonTypeCount), random.NextInRange(200, 1500)),
            $"PandoraSystem.RemoveBuffWithId(o, {content.ChooseId<BuffConfig>(random)})",
            "PandoraSystem.ForceBreakCurSkill(o)",
            $"PandoraSystem.SetUnitShield(o, {random.NextInRange(50, 900)})",
            "PandoraSystem.ClearAllShield(o)",
            // Scripts only start scripts with higher ids, to prevent infinite loops.
            id < Count ? $"PandoraSystem.OpenPandora(o, {random.NextInRange(id + 1, Count)})" : "self:Finish()")));

        // Summoned monsters can run the same scripts. The two conditions below prevent an endless chain of summons.
        static string CreateSummonCall(int kind, int lifetime) => $$"""
            if #PandoraSystem.GetAllMonsterEntityIds() < {{MaxMonsters}} and PandoraSystem.IsHero(o) then
              PandoraSystem.CreateSummonMonsterWithTime(o, {{kind}}, 100000, 0, 0, true, {{lifetime}})
            end
            """;
    }
}
