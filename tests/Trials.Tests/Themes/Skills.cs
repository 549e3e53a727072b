using Netprotocol;

namespace Frameward.Trials.Tests.Themes;

/// <summary>Skills on the heroes' buttons: chains, follow-ups, sung, charged and channelled ones; and hands that press them.</summary>
public sealed class Skills : ITheme
{
    private const int Count = 8, FollowUps = 2, Levels = 3, FollowUpScript = 50;

    public static readonly int[] Slots = [0, 1, 2, 3, 8];

    /// <summary>One blow without any follow-up, for those whom others call.</summary>
    public const int Plain = 900;

    public static int Family(int skill) => 1000 + 10 * skill;

    public void Write(TrialContent content, RandomSource dice)
    {
        content.Add(new SkillConfig
        {
            id = Plain,
            initialId = Plain,
            name = "Plain",
            skillActon = Timelines.AnySimple(dice),
            skillType = (int)SKILL_TYPE.Active,
            preConditions = [1, 2, 3],
            cdTime = 500,
            attackDistance = 30000,
            aiWeight = 1,
        });
        for (int i = 0; i < Count; i++)
        {
            var skill = Skill(i, dice);
            content.Add(skill);
            content.Add(new JobSkillConfig
            {
                jobId = Ground.Job,
                skillId = skill.id,
                skillMaxLv = Levels,
                skillMaxLv2 = Levels,
                skillAngryPoint = dice.Below(20)
            });
            content.Add(new JobSkillConfig { skillId = skill.id, skillMaxLv = Levels }); // monsters, which have no job, can learn another skill too
            for (int level = 1; level <= Levels; level++)
            {
                var better = BattleHelper.DeepClone(skill);
                (better.id, better.level, better.cdTime) = (skill.id + level, level, skill.cdTime * (10 - level) / 10);
                content.Add(better);
            }
        }
        content.Add(new BattlePandoraConfig { id = FollowUpScript, scriptId = FollowUpScript });
        content.Add(new BattlePandoraScriptConfig { id = FollowUpScript, scriptName = "FollowUp" });
        content["Lua/pandora/FollowUp.lua"] = FollowUp(dice.Between(200, 1500), dice.Percent(50));
        foreach (var hero in content.Heroes)
        {
            for (int i = 0; i < Count; i++)
                hero.SkillList.Add(new SkillInfo { ConfigId = Family(i) + 1 });
            foreach (int slot in Slots)
            {
                // The last two buttons have skills with a follow-up, the others chains.
                var skills = slot switch
                {
                    3 => [Count - 2 * FollowUps],
                    8 => [Count - 2 * FollowUps + 1],
                    _ => dice.Some(1, 3, () => dice.Below(Count - 2 * FollowUps)).Distinct(),
                };
                hero.Combos.Add(new SkillComboInfo { SlotId = slot, SkillIds = { skills.Select(skill => Family(skill) + 1) } });
            }
        }
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        foreach (var hero in battle.Heroes)
        {
            int seat = hero.GetSeat();
            if (dice.Percent(12))
                Press(battle, seat, dice.OneOf(Slots), dice.OneOf(1, 2, 5, 15, 40), dice);
            if (dice.Percent(5))
                battle.Arena.Command(seat,
                    dice.Percent(60) ? new MoveFrame { Degree = dice.Between(-3, 4) * 45000, IsRun = dice.Percent(70) } : new MoveStopFrame());
        }
    }

    public void Calm(TrialBattle battle)
    {
        foreach (var hero in battle.Heroes)
        {
            battle.Arena.Command(hero.GetSeat(), new MoveStopFrame());
            foreach (int slot in Slots)
                if (hero.GetComboSkill(slot) is { IsPressing: true })
                    battle.Arena.Command(hero.GetSeat(), new FreeSkillFrame { SkillSlotId = slot, Action = FREE_SKILL_ACTION.Up });
        }
    }

    private static void Press(TrialBattle battle, int seat, int slot, int steps, RandomSource dice)
    {
        Do(FREE_SKILL_ACTION.Press);
        if (dice.Percent(20))
            battle.Later(steps / 2, () => Do(FREE_SKILL_ACTION.Drag));
        int angle = dice.Between(-3, 4) * 45;
        battle.Later(steps, () => Do(dice.Percent(5) ? FREE_SKILL_ACTION.ManualBreak : FREE_SKILL_ACTION.Up));

        void Do(FREE_SKILL_ACTION action)
        {
            // Of one who has left nothing more arrives.
            if (BattlePlayerManager.Instance.GetPlayerBySeat(seat) != null)
                battle.Arena.Command(seat, new FreeSkillFrame { SkillSlotId = slot, Action = action, Angle = 0, JoyDir = default });
        }
    }

    private static SkillConfig Skill(int place, RandomSource dice)
    {
        bool isFollowUp = place >= Count - FollowUps, isAimed = dice.Percent(15);
        return new SkillConfig
        {
            id = Family(place),
            initialId = Family(place),
            name = $"Skill {place}",
            skillActon = Timelines.Any(dice),
            skillType = (int)SKILL_TYPE.Active,
            preConditions = [1, 2, 3, .. dice.Some(0, 2, () => dice.OneOf(4, 7, 8, 9, 10))],
            skillHotkeyType = dice.Below(3),
            cdTime = dice.Below(4) * 300,
            canBeBreak = dice.Percent(70),
            walkMode = (int)dice.OneOf<SKILL_WALK_MODE>(),
            walkSpeedRate = dice.Between(200, 1000),
            attackDistance = dice.Between(20000, 60000),
            aiWeight = dice.Below(3),
            hatred = dice.Below(100),
            comboPreDetectTime = dice.Between(30, 400),
            comboAftDetectTime = dice.Below(400),
            preInputDetectTime = dice.Below(300),
            atkAniBeforeTime = dice.Below(200),
            softComboPreDetectTime = dice.Below(600),
            softPreInputDetectTime = dice.Below(200),
            enterPreIdss = dice.Percent(20) ? dice.Some(1, 2, Other) : null,
            softEnterPreIdss = dice.Percent(30) ? dice.Some(1, 2, Other) : null,
            interruptSkills = dice.Percent(40) ? dice.Some(1, 2, Other) : null,
            singTime = dice.Percent(20) ? dice.Between(100, 600) : 0,
            singSkillAction = dice.Percent(60) ? Timelines.AnySimple(dice) : null,
            isBreakSingCd = dice.Percent(50),
            breakSingConditions = dice.Some(0, 2, () => dice.Between(1, 6)),
            delSingTimeOnHurt = dice.Below(200),
            isCharge = dice.Percent(20),
            chargingSA = dice.Percent(60) ? Timelines.AnySimple(dice) : null,
            chargeStages = [new() { time = 100, sa = Timelines.Any(dice) }, new() { time = 300, sa = Timelines.Any(dice) }],
            maxChargeFreeTime = dice.Between(300, 900),
            isGuideSkill = dice.Percent(15),
            guideTime = dice.Between(200, 800),
            breakGuideConditions = dice.Some(0, 2, () => dice.Between(1, 5)),
            isJoystick = isAimed,
            skillFreeBtnState = isAimed || dice.Percent(10) ? 1 : 0,
            isKeepOnClick = dice.Percent(30),
            breakSkillComboGroup = dice.Percent(20),
            breakQteSkillComboGroup = dice.Percent(20),
            skillSpeed = dice.Percent(20) ? dice.Between(500, 2000) : 0,
            isChangeSkillSpeed = dice.Percent(50),
            notRefreshCD = dice.Percent(15),
            isImpactCd = dice.Percent(30),
            isQteSkill = isFollowUp,
            qtePandoraId = isFollowUp ? FollowUpScript : 0,
            qteSkillId = place is >= Count - 2 * FollowUps and < Count - FollowUps ? Family(place + FollowUps) : 0,
            summonMaxCount = 4,
            summonPerCount = 2,
        };

        int Other() => Family(dice.Below(Count));
    }

    /// <summary>Offers the follow-up for a moment when its skill has ended, or only when that has hit somebody.</summary>
    private static string FollowUp(int moment, bool needsHit) => $$"""
        FollowUp = {}
        FollowUp.__index = FollowUp
        function FollowUp:new() return setmetatable({}, self) end
        function FollowUp:OnInit(o, uid, _, _, args)
          self.owner, self.uid, self.skill = o, uid, args[1]
          self.source = BattleHelper.GetBaseSkillId(args[1]) - {{10 * FollowUps}}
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
