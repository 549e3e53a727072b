using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds active skills with random settings, and assigns them to the heroes' skill buttons. During the battle, players press random buttons.</summary>
public sealed class SkillGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Skills";

    private const int Count = 8, FollowUpCount = 2, LevelCount = 3, FollowUpScriptId = 50;

    public static readonly int[] Slots = [0, 1, 2, 3, 8];

    /// <summary>The attack skill of summoned monsters. It does not summon more monsters.</summary>
    public const int SummonedMonsterAttackSkillId = 900;

    public static int GetBaseSkillId(int skill) => 1000 + 10 * skill;

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        content.Add(new SkillConfig
        {
            id = SummonedMonsterAttackSkillId,
            initialId = SummonedMonsterAttackSkillId,
            name = "Plain",
            skillActon = TimelineGenerator.ChooseSimpleTimelineName(random),
            skillType = (int)SKILL_TYPE.Active,
            preConditions = [1, 2, 3],
            cdTime = 500,
            attackDistance = 30000,
            aiWeight = 1,
        });
        for (int i = 0; i < Count; i++)
        {
            var skill = CreateSkill(i, random);
            content.Add(skill);
            content.Add(new JobSkillConfig
            {
                jobId = BasicContentGenerator.JobId,
                skillId = skill.id,
                skillMaxLv = LevelCount,
                skillMaxLv2 = LevelCount,
                skillAngryPoint = random.NextBelow(20)
            });
            content.Add(new JobSkillConfig { skillId = skill.id, skillMaxLv = LevelCount }); // also required for monsters, because their skills can be replaced
            for (int level = 1; level <= LevelCount; level++)
            {
                var better = BattleHelper.DeepClone(skill);
                (better.id, better.level, better.cdTime) = (skill.id + level, level, skill.cdTime * (10 - level) / 10);
                content.Add(better);
            }
        }
        content.Add(new BattlePandoraConfig { id = FollowUpScriptId, scriptId = FollowUpScriptId });
        content.Add(new BattlePandoraScriptConfig { id = FollowUpScriptId, scriptName = "FollowUp" });
        content["Lua/pandora/FollowUp.lua"] = CreateFollowUpScript(random.NextInRange(200, 1500), random.RollPercentChance(50));
        foreach (var hero in content.Heroes)
        {
            for (int i = 0; i < Count; i++)
                hero.SkillList.Add(new SkillInfo { ConfigId = GetBaseSkillId(i) + 1 });
            foreach (int slot in Slots)
            {
                // Each of the last two slots gets one skill with a follow-up skill. Every other slot gets a combo of up to three skills.
                var skills = slot switch
                {
                    3 => [Count - 2 * FollowUpCount],
                    8 => [Count - 2 * FollowUpCount + 1],
                    _ => random.CreateArray(1, 3, () => random.NextBelow(Count - 2 * FollowUpCount)).Distinct(),
                };
                hero.Combos.Add(new SkillComboInfo { SlotId = slot, SkillIds = { skills.Select(skill => GetBaseSkillId(skill) + 1) } });
            }
        }
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        foreach (var hero in battle.Heroes)
        {
            int seat = hero.GetSeat();
            if (random.RollPercentChance(12))
                PressButton(battle, seat, random.Choose(Slots), random.Choose(1, 2, 5, 15, 40), random);
            if (random.RollPercentChance(5))
                battle.Arena.SendCommand(seat,
                    random.RollPercentChance(60) ? new MoveFrame { Degree = random.NextInRange(-3, 4) * 45000, IsRun = random.RollPercentChance(70) }
                        : new MoveStopFrame());
        }
    }

    public void StopRandomEvents(RandomBattleRun battle)
    {
        foreach (var hero in battle.Heroes)
        {
            battle.Arena.SendCommand(hero.GetSeat(), new MoveStopFrame());
            foreach (int slot in Slots)
                if (hero.GetComboSkill(slot) is { IsPressing: true })
                    battle.Arena.SendCommand(hero.GetSeat(), new FreeSkillFrame { SkillSlotId = slot, Action = FREE_SKILL_ACTION.Up });
        }
    }

    private static void PressButton(RandomBattleRun battle, int seat, int slot, int steps, RandomSource random)
    {
        SendAction(FREE_SKILL_ACTION.Press);
        if (random.RollPercentChance(20))
            battle.Schedule(steps / 2, () => SendAction(FREE_SKILL_ACTION.Drag));
        random.NextInRange(-3, 4); // unused, but keeps the random numbers that follow as they are in the kept battles
        battle.Schedule(steps, () => SendAction(random.RollPercentChance(5) ? FREE_SKILL_ACTION.ManualBreak : FREE_SKILL_ACTION.Up));

        void SendAction(FREE_SKILL_ACTION action)
        {
            // Players who have left the battle do not send commands.
            if (BattlePlayerManager.Instance.GetPlayerBySeat(seat) != null)
                battle.Arena.SendCommand(seat, new FreeSkillFrame { SkillSlotId = slot, Action = action, Angle = 0, JoyDir = default });
        }
    }

    private static SkillConfig CreateSkill(int index, RandomSource random)
    {
        bool isFollowUp = index >= Count - FollowUpCount, isAimed = random.RollPercentChance(15);
        return new SkillConfig
        {
            id = GetBaseSkillId(index),
            initialId = GetBaseSkillId(index),
            name = $"Skill {index}",
            skillActon = TimelineGenerator.ChooseTimelineName(random),
            skillType = (int)SKILL_TYPE.Active,
            preConditions = [1, 2, 3, .. random.CreateArray(0, 2, () => random.Choose(4, 7, 8, 9, 10))],
            skillHotkeyType = random.NextBelow(3),
            cdTime = random.NextBelow(4) * 300,
            canBeBreak = random.RollPercentChance(70),
            walkMode = (int)random.Choose<SKILL_WALK_MODE>(),
            walkSpeedRate = random.NextInRange(200, 1000),
            attackDistance = random.NextInRange(20000, 60000),
            aiWeight = random.NextBelow(3),
            hatred = random.NextBelow(100),
            comboPreDetectTime = random.NextInRange(30, 400),
            comboAftDetectTime = random.NextBelow(400),
            preInputDetectTime = random.NextBelow(300),
            atkAniBeforeTime = random.NextBelow(200),
            softComboPreDetectTime = random.NextBelow(600),
            softPreInputDetectTime = random.NextBelow(200),
            enterPreIdss = random.RollPercentChance(20) ? random.CreateArray(1, 2, ChooseSkillId) : null,
            softEnterPreIdss = random.RollPercentChance(30) ? random.CreateArray(1, 2, ChooseSkillId) : null,
            interruptSkills = random.RollPercentChance(40) ? random.CreateArray(1, 2, ChooseSkillId) : null,
            singTime = random.RollPercentChance(20) ? random.NextInRange(100, 600) : 0,
            singSkillAction = random.RollPercentChance(60) ? TimelineGenerator.ChooseSimpleTimelineName(random) : null,
            isBreakSingCd = random.RollPercentChance(50),
            breakSingConditions = random.CreateArray(0, 2, () => random.NextInRange(1, 6)),
            delSingTimeOnHurt = random.NextBelow(200),
            isCharge = random.RollPercentChance(20),
            chargingSA = random.RollPercentChance(60) ? TimelineGenerator.ChooseSimpleTimelineName(random) : null,
            chargeStages = [new() { time = 100, sa = TimelineGenerator.ChooseTimelineName(random) },
                new() { time = 300, sa = TimelineGenerator.ChooseTimelineName(random) }],
            maxChargeFreeTime = random.NextInRange(300, 900),
            isGuideSkill = random.RollPercentChance(15),
            guideTime = random.NextInRange(200, 800),
            breakGuideConditions = random.CreateArray(0, 2, () => random.NextInRange(1, 5)),
            isJoystick = isAimed,
            skillFreeBtnState = isAimed || random.RollPercentChance(10) ? 1 : 0,
            isKeepOnClick = random.RollPercentChance(30),
            breakSkillComboGroup = random.RollPercentChance(20),
            breakQteSkillComboGroup = random.RollPercentChance(20),
            skillSpeed = random.RollPercentChance(20) ? random.NextInRange(500, 2000) : 0,
            isChangeSkillSpeed = random.RollPercentChance(50),
            notRefreshCD = random.RollPercentChance(15),
            isImpactCd = random.RollPercentChance(30),
            isQteSkill = isFollowUp,
            qtePandoraId = isFollowUp ? FollowUpScriptId : 0,
            qteSkillId = index is >= Count - 2 * FollowUpCount and < Count - FollowUpCount ? GetBaseSkillId(index + FollowUpCount) : 0,
            summonMaxCount = 4,
            summonPerCount = 2,
        };

        int ChooseSkillId() => GetBaseSkillId(random.NextBelow(Count));
    }

    /// <summary>
    /// Creates a script that makes the follow-up skill available for <paramref name="moment"/> ms after the first skill. If <paramref name="needsHit"/> is
    /// true, this only happens if the first skill has hit a target.
    /// </summary>
    private static string CreateFollowUpScript(int moment, bool needsHit) => $$"""
        FollowUp = {}
        FollowUp.__index = FollowUp
        function FollowUp:new() return setmetatable({}, self) end
        function FollowUp:OnInit(o, uid, _, _, args)
          self.owner, self.uid, self.skill = o, uid, args[1]
          self.source = BattleHelper.GetBaseSkillId(args[1]) - {{10 * FollowUpCount}}
          PandoraSystem.RegisterUnitEvent(o, {{(int)BATTLE_UNIT_EVENT.OnLuaHurtTarget}}, self, function(_, _, a)
            self.hit = self.hit or BattleHelper.GetBaseSkillId(a[2]) == self.source
          end)
          PandoraSystem.RegisterUnitEvent(o, {{(int)BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish}}, self, function(_, _, a) self:Ended(a[3], true) end)
          PandoraSystem.RegisterUnitEvent(o, {{(int)BATTLE_UNIT_EVENT.OnLuaSkillBreak}}, self, function(_, _, a) self:Ended(a[1], false) end)
        end
        function FollowUp:Ended(skill, finished)
          local isSource = BattleHelper.GetBaseSkillId(skill) == self.source
          if isSource and finished and (self.hit or {{(needsHit ? "false" : "true")}}) then
            PandoraSystem.SetQteVisible(self.owner, self.skill, true)
            PandoraSystem.SetQteFreeEnable(self.owner, self.skill, true)
            self:CloseIn({{moment}})
          elseif isSource or skill == self.skill then
            self:CloseIn(0)
          end
        end
        function FollowUp:CloseIn(ms)
          PandoraSystem.DestroyUnitTimer(self.owner, "follow" .. self.uid)
          PandoraSystem.AddUnitTimer(self.owner, "follow" .. self.uid, ms, self, self.Close)
        end
        function FollowUp:Close()
          self.hit = false
          PandoraSystem.SetQteVisible(self.owner, self.skill, false)
          PandoraSystem.QteExit(self.owner, self.skill)
        end
        function FollowUp:OnDispose()
          PandoraSystem.RemoveUnitEvents(self.owner, self)
          PandoraSystem.DestroyUnitTimer(self.owner, self)
        end
        """;
}
