using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;
using Frameward.Game.SkillFiles.InputElements;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds skill timelines with random elements. Covers most element types that affect the battle.</summary>
public sealed class TimelineGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Timelines";

    private const int Count = 14;

    // The number of simple timelines, which do not start other timelines or create summons. They have the lowest indices. All other timelines can only start
    // timelines with a higher index, which prevents cycles.
    private const int SimpleTimelineCount = 3;

    public static string ChooseTimelineName(RandomSource random) => $"T{random.NextBelow(Count)}";
    public static string ChooseSimpleTimelineName(RandomSource random) => $"T{random.NextBelow(SimpleTimelineCount)}";

    private static bool CanStartAnotherTimeline(int index) => index is >= SimpleTimelineCount and < Count - 1;
    private static string ChooseLaterTimelineName(RandomSource random, int index) => $"T{random.NextInRange(index + 1, Count - 1)}";

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        for (int i = 0; i < Count; i++)
        {
            int total = random.NextInRange(4, 28), index = i;
            var timeline = new SkillActionDataBase
            {
                name = $"T{i}",
                fps = random.Choose(30, 30, 30, 20, 60),
                totalFrame = total,
                logicTotalFrame = random.RollPercentChance(20) ? total : random.NextInRange(2, total),
                speed = random.Choose(1, 1, 1, 1.7f),
                isEnterDirecton = random.RollPercentChance(70),
                isChangeDirection = random.RollPercentChance(20),
                directionChangeTime = 100,
                isEnterAir = random.RollPercentChance(10),
                isAirMove = random.RollPercentChance(50),
                airForceY = 5000,
                isClearTag = random.RollPercentChance(30),
                startBuffId = random.RollPercentChance(10) ? content.ChooseId<BuffConfig>(random) : 0,
                startBuffTime = random.NextInRange(100, 800),
                elementList = [.. random.CreateArray(1, 6, () => CreateElement(content, random, index, total))],
            };
            content[$"Config/SkillAction/{timeline.name}.json"] = JsonConvert.SerializeObject(timeline);
        }
    }

    public static SkillActionAdsorbItem CreateAdsorb(RandomBattleContent content, RandomSource random) => new()
    {
        Time = random.NextInRange(100, 900),
        FireOffset = [2, 0, 0],
        FireDelay = random.NextBelow(300),
        FlySpeed = 3,
        FlyMaxDist = 8,
        CaptureTime = 400,
        AdsorbRange = 4,
        AdsorbSpeed = 3,
        GatherRange = 0.5f,
        StartEffectId = content.ChooseId<BattleEffectConfig>(random),
        RefrainEffectId = content.ChooseId<BattleEffectConfig>(random),
        RefrainInterval = 150,
        EndEffectId = content.ChooseId<BattleEffectConfig>(random)
    };

    private static ISkillActionElement CreateElement(RandomBattleContent content, RandomSource random, int index, int total)
    {
        int start = random.NextBelow(total), end = Math.Min(total - 1, start + random.NextBelow(12));
        ISkillActionElement element = random.NextBelow(22) switch
        {
            < 5 => CreateAttackBoxes(content, random, start, end),
            5 or 6 => CreateTrajectory(content, random),
            7 => CreateGrab(random, index, start, end),
            8 when CanStartAnotherTimeline(index) => CreateCombo(content, random, index),
            9 => new SkillActionPropModifyItem
            {
                propType = random.Choose(PropType.JumpSpeed, PropType.SprintSpeed, PropType.JumpDistance, PropType.SprintDistance,
                PropType.ZDistance, PropType.LocatePos),
                subType = random.NextBelow(11),
                propValue = random.NextFloat(-3, 5),
                propGrow = random.NextFloat(-1, 2),
                isFixDist = random.RollPercentChance(50)
            },
            10 => new SkillActionFrameBreakItem { BreakFrames = { [start] = random.NextInRange(-1, 31), [end + 1] = random.NextInRange(-1, 31) } },
            11 => new SkillActionDirJoystickItem
            {
                canMoveZ = random.RollPercentChance(50),
                canMoveForward = random.RollPercentChance(50),
                canMoveBack = random.RollPercentChance(50),
                moveLayer = random.NextBelow(3),
                stopMoveLayer = random.NextBelow(3),
                isMovingCanTurn = random.RollPercentChance(50)
            },
            12 => new SkillActionJoystickItem
            {
                joystickType = random.Choose<SkillActionJoystickItem.JoystickType>(),
                moveSpeed = 5,
                moveRang = 3,
                cursorPreRes = "Cursor",
                initDistance = 1,
                isMovingDontTurn = random.RollPercentChance(50),
                rangItems = [new() { fromAngle = -90, toAngle = 0, saLayer = 1 }, new() { fromAngle = 0, toAngle = 90, saLayer = 2 }]
            },
            13 => new SkillActionBuffItem
            {
                op = random.Choose(FRAME_BUFF_TYPE.ADD, FRAME_BUFF_TYPE.ADD, FRAME_BUFF_TYPE.REMOVE_ID),
                effectID = content.ChooseId<BuffConfig>(random),
                isCustomTime = random.RollPercentChance(50),
                buffTime = random.NextInRange(100, 1500),
                willDeleteBuffOnEnd = random.RollPercentChance(50),
                willDeletaBuffOnBreak = random.RollPercentChance(50),
                isBreakAddBuff = random.RollPercentChance(20),
                breakAddBuffId = content.ChooseId<BuffConfig>(random),
                removeList = [content.ChooseId<BuffConfig>(random)]
            },
            14 when index >= SimpleTimelineCount => CreateSummon(content, random, start),
            15 => new SkillActionTrackItem
            {
                selectTargetType = random.Choose<TRAJECTORY_TARGET_TYPE>(),
                adjustAnglePerS_H = random.Choose(0, 100, 300),
                stopStrackDis = 15000
            },
            16 => CreateAdsorb(content, random),
            17 => CreateScaleChange(content, random),
            18 => new SkillActionShowHideItem { isShow = random.RollPercentChance(30) },
            19 => new SkillHaloBoxItem
            {
                box = SetBoxBounds(new HurtActionBox(), 6),
                eventItems = [new() { eventID = (int)BATTLE_UNIT_EVENT.SkillHaloEventStart, eventParam = "a",
                    haloFilterTargetType = random.Choose<HaloFilterTargetType>(), haloEffectiveTargetType = random.Choose<HaloEffectiveTargetType>() }]
            },
            20 => random.Choose<ISkillActionElement>(new SkillCounterItem(), new SkillActionBreakHurtItem(), new SkillActionBreakFreerItem(),
                new SkillActionChangeDirItem { direction = random.Choose<SkillFaceDirection>(), posTag = "t" }),
            _ => new SkillActionAnimationItem
            {
                clipPath = BasicContentGenerator.ClipSetName,
                res = random.Choose("act", "idle"),
                speed = random.NextFloat(0.5f, 2),
                isLoop = random.RollPercentChance(30)
            },
        };
        (element.startFrame, element.endFrame, element.layer) = (start, end, random.Choose(-1, -1, -1, 1, 2));
        return element;
    }

    private static T SetBoxBounds<T>(T box, float size) where T : ActionBoxItem
    {
        (box.Offset, box.Size) = ([size / 3, 1, 0], [size, 4, size]);
        return box;
    }

    private static SkillActionAttackBoxItem CreateAttackBoxes(RandomBattleContent content, RandomSource random, int start, int end)
    {
        var blow = new SkillActionAttackBoxItem();
        foreach (int frame in (int[])[start, end])
        {
            var box = blow.attackBoxes[frame] = SetBoxBounds(new AttackActionBoxItem(), random.NextFloat(3, 8));
            (box.EffectID, box.HaltFrame, box.IsFaceToCaster, box.attackNum) =
                (content.ChooseId<BattleEffectConfig>(random), random.NextBelow(3), random.RollPercentChance(50),
                random.NextBelow(3));
            (box.IsGroup, box.GroupId, box.sortType) = (random.RollPercentChance(30), 1, random.Choose<BattleUnitSortType>());
            (box.isSetTagPos, box.tagPos, box.isSetGrabTag, box.grabTag) = (random.RollPercentChance(50), "t", random.RollPercentChance(50), "g");
            (box.isSubCheck, box.subCheckRange) = (random.RollPercentChance(20), 20000);
        }
        return blow;
    }

    private static SkillActionTrajectoryItem CreateTrajectory(RandomBattleContent content, RandomSource random) => new()
    {
        res = "Firefly",
        hurtEffectID = content.ChooseId<BattleEffectConfig>(random),
        flySpeed = random.NextInRange(3, 15),
        flyMaxDist = random.NextInRange(2, 12),
        time = random.NextInRange(100, 1500),
        trajectoryMainType = random.Choose<TRAJECTORY_MAIN_TYPE>(),
        trajectoryType = random.NextBelow(2),
        isHitOut = random.RollPercentChance(50),
        hitRate = random.NextBelow(1000),
        canRepeatAttackOne = random.RollPercentChance(20),
        hitForceRemove = random.RollPercentChance(30),
        isOnlyHitTarget = random.RollPercentChance(10),
        finialOriginOffset = [random.NextFloat(-1, 2), 1, random.NextFloat(-1, 1)],
        attackBox = SetBoxBounds(new TrajectoryAttackBox(), 1),
        boomBox = SetBoxBounds(new TrajectoryAttackBox(), 4),
        selectTargetOnlyMaster = random.RollPercentChance(20),
        selectTargetType = random.Choose<TRAJECTORY_TARGET_TYPE>(),
        selectPosType = random.Choose<TRAJECTORY_POS_TYPE>(),
        adjustAnglePerS_H = random.Choose(0, 120, 360),
        HorDetectionAngle = random.Choose(0, 30, 60),
        flyAngle_V = random.NextInRange(-60, 20),
        flyAngle_H = random.NextInRange(-30, 30),
        flyAcc = [0, random.Choose(0, -25), 0],
        radius = 2,
        secondsPerRound = random.NextInRange(400, 1500),
        bornAngle = random.NextBelow(360),
        isClockWise = random.RollPercentChance(50),
    };

    private static SkillActionFrameGrabItem CreateGrab(RandomSource random, int index, int start, int end) => new()
    {
        op = random.Choose<SkillActionGrabOpTye>(),
        GrabLevel = random.NextInRange(1, 3),
        GrabSpeed = random.NextInRange(3, 30),
        GrabHeight = 2,
        GrabBind = AttachPoint.Bind_Chest,
        GrabedBind = AttachPoint.Bind_Chest,
        GrabPoint = [random.NextFloat(-2, 2), 0, 0],
        grabNum = random.NextBelow(3),
        isGrabTag = random.RollPercentChance(50),
        grabTag = "g",
        grabToTag = "t",
        isSyncCasterMove = random.RollPercentChance(50),
        GrabCurveStart = start,
        GrabCurveEnd = start + 3,
        GrabCurve = [[1, 0, 0], [1, 1, 0], [0, 1.5f, 0], [-1, 1, 0]],
        isEmptyBreak = random.RollPercentChance(30),
        emptyBreakFrame = end,
        emptyGrabChangeAction = CanStartAnotherTimeline(index) ? ChooseLaterTimelineName(random, index) : "",
    };

    private static SkillActionComboItem CreateCombo(RandomBattleContent content, RandomSource random, int index) => new()
    {
        triggerCondition = random.Choose<TriggerConditionType>(),
        comboAction = ChooseLaterTimelineName(random, index),
        comboFree = random.Choose<ComboFreeType>(),
        isComboCollect = random.RollPercentChance(50),
        isAiStopContinue = random.RollPercentChance(50),
        intValue = random.Choose(0, 5000, content.ChooseId<BuffConfig>(random)),
        intArrayValueStr = $"{content.ChooseId<BuffConfig>(random)}",
        countEvents = [(int)BATTLE_UNIT_EVENT.OnLuaHurtTarget],
    };

    private static SkillActionAvatarScaleItem CreateScaleChange(RandomBattleContent content, RandomSource random)
    {
        var scale = new SkillActionAvatarScaleItem
        {
            scales = random.CreateArray(1, 5, () => random.NextFloat(0.7f, 1.5f)),
            isResetWhenEnd = random.RollPercentChance(80),
            isRealValue = random.RollPercentChance(50)
        };
        content.HasPermanentScaleChanges |= !scale.isResetWhenEnd;
        return scale;
    }

    /// <summary>Creates a summon element. Summons only live for a short time, so that they do not fill the room.</summary>
    private static SkillActionSummonItem CreateSummon(RandomBattleContent content, RandomSource random, int frame) => new()
    {
        data =
        {
            [frame] = new SkillSummonData
            {
                entityType = SkillSummonType.MONSTER, entityId = content.ChooseId<SummonConfig>(random), swapNum = random.NextInRange(1, 2),
                offsetType = random.Choose<SkillSummonOffsetType>(), offsetSubType = random.NextInRange(6, 10),
                    offset = [random.NextFloat(-3, 3), 0, random.NextFloat(-2, 2)],
                isOutSceneMoveActor = random.RollPercentChance(50), swapAreaType = random.Choose<LevelSceneMonsterSwapType>(), radius = 2, rect = [2, 2],
                isDeadWhenActorDead = random.RollPercentChance(50), isDeadByTime = true, aliveTime = random.NextInRange(200, 1500),
                isCustomDirection = random.RollPercentChance(50), direction = random.Choose<SkillSummonDirection>(),
                    buffList = [content.ChooseId<BuffConfig>(random)],
            },
        },
    };
}
