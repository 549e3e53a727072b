using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;
using Frameward.Game.SkillFiles.InputElements;

namespace Frameward.Trials.Tests.Themes;

/// <summary>What skills do from frame to frame: timelines of all elements that can change a battle.</summary>
public sealed class Timelines : ITheme
{
    private const int Count = 14;

    // The first lead to no other timeline and call nobody. The others lead onwards only, so never in a circle.
    private const int Simple = 3;

    public static string Any(RandomSource dice) => $"T{dice.Below(Count)}";
    public static string AnySimple(RandomSource dice) => $"T{dice.Below(Simple)}";

    private static bool LeadsOn(int place) => place is >= Simple and < Count - 1;
    private static string Later(RandomSource dice, int place) => $"T{dice.Between(place + 1, Count - 1)}";

    public void Write(TrialContent content, RandomSource dice)
    {
        for (int i = 0; i < Count; i++)
        {
            int total = dice.Between(4, 28), place = i;
            var timeline = new SkillActionDataBase
            {
                name = $"T{i}",
                fps = dice.OneOf(30, 30, 30, 20, 60),
                totalFrame = total,
                logicTotalFrame = dice.Percent(20) ? total : dice.Between(2, total),
                speed = dice.OneOf(1, 1, 1, 1.7f),
                isEnterDirecton = dice.Percent(70),
                isChangeDirection = dice.Percent(20),
                directionChangeTime = 100,
                isEnterAir = dice.Percent(10),
                isAirMove = dice.Percent(50),
                airForceY = 5000,
                isClearTag = dice.Percent(30),
                startBuffId = dice.Percent(10) ? content.AnyId<BuffConfig>(dice) : 0,
                startBuffTime = dice.Between(100, 800),
                elementList = [.. dice.Some(1, 6, () => Element(content, dice, place, total))],
            };
            content[$"Config/SkillAction/{timeline.name}.json"] = JsonConvert.SerializeObject(timeline);
        }
    }

    public static SkillActionAdsorbItem Suction(TrialContent content, RandomSource dice) => new()
    {
        Time = dice.Between(100, 900),
        FireOffset = [2, 0, 0],
        FireDelay = dice.Below(300),
        FlySpeed = 3,
        FlyMaxDist = 8,
        CaptureTime = 400,
        AdsorbRange = 4,
        AdsorbSpeed = 3,
        GatherRange = 0.5f,
        StartEffectId = content.AnyId<BattleEffectConfig>(dice),
        RefrainEffectId = content.AnyId<BattleEffectConfig>(dice),
        RefrainInterval = 150,
        EndEffectId = content.AnyId<BattleEffectConfig>(dice)
    };

    private static ISkillActionElement Element(TrialContent content, RandomSource dice, int place, int total)
    {
        int start = dice.Below(total), end = Math.Min(total - 1, start + dice.Below(12));
        ISkillActionElement element = dice.Below(22) switch
        {
            < 5 => Blow(content, dice, start, end),
            5 or 6 => Shot(content, dice),
            7 => Grab(dice, place, start, end),
            8 when LeadsOn(place) => Combo(content, dice, place),
            9 => new SkillActionPropModifyItem
            {
                propType = dice.OneOf(PropType.JumpSpeed, PropType.SprintSpeed, PropType.JumpDistance, PropType.SprintDistance,
                PropType.ZDistance, PropType.LocatePos),
                subType = dice.Below(11),
                propValue = dice.Fraction(-3, 5),
                propGrow = dice.Fraction(-1, 2),
                isFixDist = dice.Percent(50)
            },
            10 => new SkillActionFrameBreakItem { BreakFrames = { [start] = dice.Between(-1, 31), [end + 1] = dice.Between(-1, 31) } },
            11 => new SkillActionDirJoystickItem
            {
                canMoveZ = dice.Percent(50),
                canMoveForward = dice.Percent(50),
                canMoveBack = dice.Percent(50),
                moveLayer = dice.Below(3),
                stopMoveLayer = dice.Below(3),
                isMovingCanTurn = dice.Percent(50)
            },
            12 => new SkillActionJoystickItem
            {
                joystickType = dice.OneOf<SkillActionJoystickItem.JoystickType>(),
                moveSpeed = 5,
                moveRang = 3,
                cursorPreRes = "Cursor",
                initDistance = 1,
                isMovingDontTurn = dice.Percent(50),
                rangItems = [new() { fromAngle = -90, toAngle = 0, saLayer = 1 }, new() { fromAngle = 0, toAngle = 90, saLayer = 2 }]
            },
            13 => new SkillActionBuffItem
            {
                op = dice.OneOf(FRAME_BUFF_TYPE.ADD, FRAME_BUFF_TYPE.ADD, FRAME_BUFF_TYPE.REMOVE_ID),
                effectID = content.AnyId<BuffConfig>(dice),
                isCustomTime = dice.Percent(50),
                buffTime = dice.Between(100, 1500),
                willDeleteBuffOnEnd = dice.Percent(50),
                willDeletaBuffOnBreak = dice.Percent(50),
                isBreakAddBuff = dice.Percent(20),
                breakAddBuffId = content.AnyId<BuffConfig>(dice),
                removeList = [content.AnyId<BuffConfig>(dice)]
            },
            14 when place >= Simple => Summon(content, dice, start),
            15 => new SkillActionTrackItem
            {
                selectTargetType = dice.OneOf<TRAJECTORY_TARGET_TYPE>(),
                adjustAnglePerS_H = dice.OneOf(0, 100, 300),
                stopStrackDis = 15000
            },
            16 => Suction(content, dice),
            17 => Scale(content, dice),
            18 => new SkillActionShowHideItem { isShow = dice.Percent(30) },
            19 => new SkillHaloBoxItem
            {
                box = Box(new HurtActionBox(), 6),
                eventItems = [new() { eventID = (int)BATTLE_UNIT_EVENT.SkillHaloEventStart, eventParam = "a",
                    haloFilterTargetType = dice.OneOf<HaloFilterTargetType>(), haloEffectiveTargetType = dice.OneOf<HaloEffectiveTargetType>() }]
            },
            20 => dice.OneOf<ISkillActionElement>(new SkillCounterItem(), new SkillActionBreakHurtItem(), new SkillActionBreakFreerItem(),
                new SkillActionChangeDirItem { direction = dice.OneOf<SkillFaceDirection>(), posTag = "t" }),
            _ => new SkillActionAnimationItem
            {
                clipPath = Ground.Family,
                res = dice.OneOf("act", "idle"),
                speed = dice.Fraction(0.5f, 2),
                isLoop = dice.Percent(30)
            },
        };
        (element.startFrame, element.endFrame, element.layer) = (start, end, dice.OneOf(-1, -1, -1, 1, 2));
        return element;
    }

    private static T Box<T>(T box, float size) where T : ActionBoxItem
    {
        (box.Offset, box.Size) = ([size / 3, 1, 0], [size, 4, size]);
        return box;
    }

    private static SkillActionAttackBoxItem Blow(TrialContent content, RandomSource dice, int start, int end)
    {
        var blow = new SkillActionAttackBoxItem();
        foreach (int frame in (int[])[start, end])
        {
            var box = blow.attackBoxes[frame] = Box(new AttackActionBoxItem(), dice.Fraction(3, 8));
            (box.EffectID, box.HaltFrame, box.IsFaceToCaster, box.attackNum) = (content.AnyId<BattleEffectConfig>(dice), dice.Below(3), dice.Percent(50),
                dice.Below(3));
            (box.IsGroup, box.GroupId, box.sortType) = (dice.Percent(30), 1, dice.OneOf<BattleUnitSortType>());
            (box.isSetTagPos, box.tagPos, box.isSetGrabTag, box.grabTag) = (dice.Percent(50), "t", dice.Percent(50), "g");
            (box.isSubCheck, box.subCheckRange) = (dice.Percent(20), 20000);
        }
        return blow;
    }

    private static SkillActionTrajectoryItem Shot(TrialContent content, RandomSource dice) => new()
    {
        res = "Firefly",
        hurtEffectID = content.AnyId<BattleEffectConfig>(dice),
        flySpeed = dice.Between(3, 15),
        flyMaxDist = dice.Between(2, 12),
        time = dice.Between(100, 1500),
        trajectoryMainType = dice.OneOf<TRAJECTORY_MAIN_TYPE>(),
        trajectoryType = dice.Below(2),
        isHitOut = dice.Percent(50),
        hitRate = dice.Below(1000),
        canRepeatAttackOne = dice.Percent(20),
        hitForceRemove = dice.Percent(30),
        isOnlyHitTarget = dice.Percent(10),
        finialOriginOffset = [dice.Fraction(-1, 2), 1, dice.Fraction(-1, 1)],
        attackBox = Box(new TrajectoryAttackBox(), 1),
        boomBox = Box(new TrajectoryAttackBox(), 4),
        selectTargetOnlyMaster = dice.Percent(20),
        selectTargetType = dice.OneOf<TRAJECTORY_TARGET_TYPE>(),
        selectPosType = dice.OneOf<TRAJECTORY_POS_TYPE>(),
        adjustAnglePerS_H = dice.OneOf(0, 120, 360),
        HorDetectionAngle = dice.OneOf(0, 30, 60),
        flyAngle_V = dice.Between(-60, 20),
        flyAngle_H = dice.Between(-30, 30),
        flyAcc = [0, dice.OneOf(0, -25), 0],
        radius = 2,
        secondsPerRound = dice.Between(400, 1500),
        bornAngle = dice.Below(360),
        isClockWise = dice.Percent(50),
    };

    private static SkillActionFrameGrabItem Grab(RandomSource dice, int place, int start, int end) => new()
    {
        op = dice.OneOf<SkillActionGrabOpTye>(),
        GrabLevel = dice.Between(1, 3),
        GrabSpeed = dice.Between(3, 30),
        GrabHeight = 2,
        GrabBind = AttachPoint.Bind_Chest,
        GrabedBind = AttachPoint.Bind_Chest,
        GrabPoint = [dice.Fraction(-2, 2), 0, 0],
        grabNum = dice.Below(3),
        isGrabTag = dice.Percent(50),
        grabTag = "g",
        grabToTag = "t",
        isSyncCasterMove = dice.Percent(50),
        GrabCurveStart = start,
        GrabCurveEnd = start + 3,
        GrabCurve = [[1, 0, 0], [1, 1, 0], [0, 1.5f, 0], [-1, 1, 0]],
        isEmptyBreak = dice.Percent(30),
        emptyBreakFrame = end,
        emptyGrabChangeAction = LeadsOn(place) ? Later(dice, place) : "",
    };

    private static SkillActionComboItem Combo(TrialContent content, RandomSource dice, int place) => new()
    {
        triggerCondition = dice.OneOf<TriggerConditionType>(),
        comboAction = Later(dice, place),
        comboFree = dice.OneOf<ComboFreeType>(),
        isComboCollect = dice.Percent(50),
        isAiStopContinue = dice.Percent(50),
        intValue = dice.OneOf(0, 5000, content.AnyId<BuffConfig>(dice)),
        intArrayValueStr = $"{content.AnyId<BuffConfig>(dice)}",
        countEvents = [(int)BATTLE_UNIT_EVENT.OnLuaHurtTarget],
    };

    private static SkillActionAvatarScaleItem Scale(TrialContent content, RandomSource dice)
    {
        var scale = new SkillActionAvatarScaleItem
        {
            scales = dice.Some(1, 5, () => dice.Fraction(0.7f, 1.5f)),
            isResetWhenEnd = dice.Percent(80),
            isRealValue = dice.Percent(50)
        };
        content.ChangesSizesForGood |= !scale.isResetWhenEnd;
        return scale;
    }

    /// <summary>Servants call servants, and live so shortly that they do not fill the room.</summary>
    private static SkillActionSummonItem Summon(TrialContent content, RandomSource dice, int frame) => new()
    {
        data =
        {
            [frame] = new SkillSummonData
            {
                entityType = SkillSummonType.MONSTER, entityId = content.AnyId<SummonConfig>(dice), swapNum = dice.Between(1, 2),
                offsetType = dice.OneOf<SkillSummonOffsetType>(), offsetSubType = dice.Between(6, 10), offset = [dice.Fraction(-3, 3), 0, dice.Fraction(-2, 2)],
                isOutSceneMoveActor = dice.Percent(50), swapAreaType = dice.OneOf<LevelSceneMonsterSwapType>(), radius = 2, rect = [2, 2],
                isDeadWhenActorDead = dice.Percent(50), isDeadByTime = true, aliveTime = dice.Between(200, 1500),
                isCustomDirection = dice.Percent(50), direction = dice.OneOf<SkillSummonDirection>(), buffList = [content.AnyId<BuffConfig>(dice)],
            },
        },
    };
}
