namespace Frameward.Trials.Tests.Themes;

/// <summary>Battle scripts that call the game's interface, open each other and end by themselves. What one changes for good it takes back.</summary>
public sealed class Scripts : ITheme
{
    /// <summary>What their names begin with. They end by themselves, in contrast to those that watch for a follow-up.</summary>
    public const string Name = "Trial";

    private const int Count = 6, Crowded = 40;

    public static int Any(RandomSource dice) => dice.Between(1, Count);

    public void Write(TrialContent content, RandomSource dice)
    {
        for (int id = 1; id <= Count; id++)
        {
            content.Add(new BattlePandoraConfig { id = id, scriptId = id });
            content.Add(new BattlePandoraScriptConfig
            {
                id = id,
                scriptName = Name + id,
                limitNum = dice.Between(1, 4),
                isReplace = dice.Percent(30),
                isOverlay = dice.Percent(30),
                isFrameUpdate = dice.Percent(60),
                isOpenBroadcast = dice.Percent(30),
            });
            content[$"Lua/pandora/Trial{id}.lua"] = Script(id, content, dice);
        }
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (dice.Percent(3))
            battle.AnyFighter(dice)?.PandoraController.OpenPandora(null, Any(dice));
        if (dice.Percent(1) && battle.AnyFighter(dice) is { } owner && owner.PandoraController.GetAllPandoraScripts() is [var script, ..])
            owner.PandoraController.FinishPandora(script.Uid);
    }

    private static string Script(int id, TrialContent content, RandomSource dice)
    {
        var (begin, end) = Gain();
        var heard = dice.OneOf(BATTLE_UNIT_EVENT.OnHurted, BATTLE_UNIT_EVENT.OnLuaHurtTarget, BATTLE_UNIT_EVENT.OnLuaFreeSkill, BATTLE_UNIT_EVENT.OnBuffAdd);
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
              PandoraSystem.RegisterUnitEvent(o, {{(int)heard}}, self, self.Hear)
              PandoraSystem.AddUnitTimer(o, "end" .. uid, {{dice.Between(100, 2000)}}, self, self.Finish)
            end
            function Trial{{id}}:Finish() PandoraSystem.FinishPandora(self.owner, self.uid) end
            function Trial{{id}}:Hear()
              if self.heard then return end
              self.heard = true
              local o = self.owner
              {{Act()}}
            end
            function Trial{{id}}:OnUpdate()
              if BattleRandom.RandomRange(0, 100) < 5 then
                local o = self.owner
                {{Act()}}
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

        (string, string) Gain()
        {
            int value = dice.Between(5, 90), skill = Skills.Family(dice.Below(4));
            var changed = dice.OneOf(BATTLE_HIGH_ATTR.PhyAtk, BATTLE_HIGH_ATTR.MagicDef, BATTLE_HIGH_ATTR.MaxHp);
            string attribute = $"{(int)BATTLE_ATTR_TYPE.HighAttr}, {(int)changed}, {value}, {dice.OneOf(0, 3)}";
            var ability = dice.OneOf(UNIT_ABILITY_TYPE.BeGrab, UNIT_ABILITY_TYPE.FloatUp, UNIT_ABILITY_TYPE.BeTargeted);
            return dice.OneOf(
                ($"PandoraSystem.ChangeAttr(o, true, {attribute})", $"PandoraSystem.ChangeAttr(o, false, {attribute})"),
                ($"PandoraSystem.SetUnitStateAbility(o, {(int)ability}, false)", $"PandoraSystem.SetUnitStateAbility(o, {(int)ability}, true)"),
                ($"PandoraSystem.ChangeUnitSkillExtraPlaySpeed(o, {skill}, {value}, true)",
                    $"PandoraSystem.ChangeUnitSkillExtraPlaySpeed(o, {skill}, {value}, false)"),
                ("", ""));
        }

        string Act() => string.Join('\n', dice.Some(1, 3, () => dice.OneOf(
            $"PandoraSystem.AddBuffWithUnit(o, o, {content.AnyId<BuffConfig>(dice)}, 0, {{}})",
            $"PandoraSystem.AddBuffWithUnit(other(o), o, {content.AnyId<BuffConfig>(dice)}, 0, {{}})",
            $"PandoraSystem.AddUnitShield(o, {dice.Between(50, 900)}, {dice.Between(100, 1500)}, {dice.Between(10, 100)})",
            $"PandoraSystem.RecoverHp(o, o, {dice.Between(10, 400)}, {(dice.Percent(50) ? "true" : "false")})",
            $"PandoraSystem.AddExtraDamage(o, other(o), {dice.Between(10, 400)})",
            $"PandoraSystem.ReduceSkillCd(o, {Skills.Family(dice.Below(4))}, {dice.Between(50, 900)})",
            $"PandoraSystem.SetSoftSkillCount(o, {dice.Below(3)})",
            $"PandoraSystem.AddRuneWithUnit(o, {dice.Between(1, 3)}, 1)",
            $"PandoraSystem.ChangeUnitCurAngry(o, {dice.Between(5, 60)}, true)",
            $"PandoraSystem.MoveToTargetBack(o, {dice.Between(5000, 20000)}, other(o))",
            Call(Company.First + dice.Below(Company.Kinds), dice.Between(200, 1500)),
            $"PandoraSystem.RemoveBuffWithId(o, {content.AnyId<BuffConfig>(dice)})",
            "PandoraSystem.ForceBreakCurSkill(o)",
            $"PandoraSystem.SetUnitShield(o, {dice.Between(50, 900)})",
            "PandoraSystem.ClearAllShield(o)",
            id < Count ? $"PandoraSystem.OpenPandora(o, {dice.Between(id + 1, Count)})" : "self:Finish()"))); // only later ones, so that it ends

        // All come to one spot, where a blow may open such a script on each of them: those whom servants call would never end.
        static string Call(int kind, int lifetime) => $$"""
            if #PandoraSystem.GetAllMonsterEntityIds() < {{Crowded}} and PandoraSystem.IsHero(o) then
              PandoraSystem.CreateSummonMonsterWithTime(o, {{kind}}, 100000, 0, 0, true, {{lifetime}})
            end
            """;
    }
}
