/*
 * Builds the basis of a random battle: animation clips, a one-phase arena, global settings,
 * attribute configs, one job and two heroes. AddContent writes JSON texts under path-like keys and
 * adds typed config objects to the shared content. Ids and names tie these together: the heroes
 * point to the job, and the job points to its attributes and clip set. It has to run before
 * BattleModeGenerator, which edits the global settings, replaces the arena, and copies or removes
 * the heroes created here. During a battle, TriggerRandomEvents tries to revive heroes.
 */
using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds the basic content of every battle: a level, two players, and the players' job, attributes and animation clips.</summary>
public sealed class BasicContentGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Ground";

    /// <summary>
    /// Part of the key under which the clips are stored, and also the clip path of the job and the
    /// weapon shape, so all three must use this constant.
    /// </summary>
    public const string ClipSetName = "trial";
    /// <summary>
    /// JobId is also the id of the heroes' UnitAttrConfig, so it must differ from
    /// MonsterGenerator.UnitAttributesId. BattleModeGenerator uses PlayerCount to work out how many
    /// heroes to remove or copy.
    /// </summary>
    public const int JobId = 1, PlayerCount = 2;

    /// <summary>The name of the custom event that ends the battle.</summary>
    public const string EndBattleEventName = "Over";

    /// <summary>Ends the battle on the custom event <see cref="EndBattleEventName"/>. The active phase must contain this behaviour.</summary>
    public static readonly LevelSceneBehaviorDatabase EndBattleBehavior = new()
    {
        GlobalId = 90,
        enterCondition = [new() { isCustom = true, customEvent = EndBattleEventName }],
        actionList = [new() { actionType = LevelSceneActionType.SceneOver }, new() { actionType = LevelSceneActionType.BulletTime, intParams = [100, 300] }],
    };

    // Clip lengths are in seconds. They affect the battle, because some actor states last until their clip ends.
    private static readonly (string Name, float Length, bool Loops)[] Clips =
    [
        ("idle", 1, true), ("walk", 0.8f, true), ("run", 0.6f, true), ("birth", 0.4f, false), ("death", 0.5f, false), ("win", 1, false),
        ("hurt", 0.36f, false), ("hurtLoop", 0.4f, true), ("fall", 0.5f, false), ("lie", 0.3f, false), ("getup", 0.4f, false),
        ("float", 0.3f, true), ("air", 0.3f, true), ("land", 0.2f, false), ("held", 0.5f, true), ("stun", 0.9f, true), ("act", 0.7f, false),
    ];

    /// <summary>
    /// The values come from one random source in sequence, so an added, removed or moved draw also
    /// changes the values drawn after it.
    /// </summary>
    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        // The text is built by hand, so it needs the invariant culture to get 0.8 and not 0,8, and
        // the explicit "true" and "false" because a formatted bool would give "True". With two
        // dollar signs, single braces are literal JSON. The entry ("walk", 0.8f, true) becomes
        // "walk": { "length": 0.8, "loop": true, "keys": [{ "at": 0 }] }.
        content[$"Animation/{ClipSetName}.clips.json"] = "{" + string.Join(',', Clips.Select(clip => FormattableString.Invariant(
            $$"""  "{{clip.Name}}": { "length": {{clip.Length}}, "loop": {{(clip.Loops ? "true" : "false")}}, "keys": [{ "at": 0 }] }"""))) + "}";
        // The single phase contains EndBattleBehavior, so the custom event can end the battle
        // here. BattleModeGenerator writes its own arena under the same key.
        content["Config/LevelScene/Arena.json"] = JsonConvert.SerializeObject(new LevelSceneDatabase
        {
            PrefabPath = "Scene/Arena",
            XSize = [0, 30],
            YSize = [5, -5],
            BirthPosition = [new() { Position = [5, 0, 0] }],
            PhaseGroups = [new() { Phases = [new() { behaviors = [EndBattleBehavior] }] }],
        });
        // The outer keys are model names. "Hero" must match the modelResId of the job below, and
        // it is the one model here with a weapon bind point.
        content["Config/BindOffsets.json"] = """
            { "Hero": { "Bind_Chest": [0, 0.9, 0], "Bind_RWeapon": [0.3, 0.6, 0] }, "Barkling": { "Bind_Chest": [0, 0.5, 0] },
              "Wisp": { "Bind_Chest": [0, 0.4, 0] } }
            """;
        // This assigns the whole object, so settings that other generators change in
        // content.Global must be changed after this call or they are lost.
        content.Global = CreateGlobalConfig(random);
        AddAttributes(content, random);
        // Both attribute ids refer to the UnitAttrConfig that AddAttributes adds under JobId. The
        // boxes use two scales: the hurt box is 0.9 by 1.8 by 0.8, and the counter box has the
        // same size written as 9000, 18000, 8000, a factor of 10,000. Animation names must occur
        // in Clips, and autoFightAI names the tree that BehaviorTreeGenerator stores as
        // Ai/Player/Hero.xml.
        content.Add(new JobConfig
        {
            id = JobId,
            jobType = 1,
            modelResId = "Hero",
            aniClipPath = ClipSetName,
            idleAniNames = ["idle"],
            idlePeaceAniNames = ["idle"],
            idleFlyAniNames = ["air"],
            walkAniNames = ["walk"],
            runAniNames = ["run"],
            jobAttrId = JobId,
            jobAttrIdPvp = JobId,
            weight = 1000,
            runSpeed = random.NextFloat(4, 6),
            airRunSpeed = 4,
            autoFightAI = "Hero",
            staticHurtBoxOffsets = [0, 0.9f, 0],
            staticHurtBoxSizes = [0.9f, 1.8f, 0.8f],
            staticLyingBoxOffsets = [0, 3000, 0],
            staticLyingBoxSizes = [17000, 6000, 8000],
            counterBoxOffsets = [0, 9000, 0],
            counterBoxSizes = [9000, 18000, 8000],
            lyingProtect = new() { hpPercent = 300, buffId = 0 },
            upProtect = new() { hpPercent = 400, changePercent = 50, addPercent = 300 },
            hpProtects = [new() { hpPercent = 500, damageReduction = random.NextInRange(0, 300) }],
        });
        // Repeats the job's clip set and its idle, walk and run names, so renaming a clip means
        // changing Clips, the job, this config and the global config together.
        content.Add(new WeaponShapeTypeConfig
        {
            id = 1,
            m_aniClipPath = ClipSetName,
            m_idleAnis = ["idle"],
            m_idlePeaceAnis = ["idle"],
            m_idleFlyAnis = ["air"],
            m_walkAnis = ["walk"],
            m_runAnis = ["run"],
        });
        // Both heroes share the one job and its attributes; they differ in name and in their
        // separately drawn level.
        for (int seat = 0; seat < PlayerCount; seat++)
            content.Heroes.Add(new BattlePlayerInfo
            {
                RoleBaseInfo = new BattleRoleBaseInfo { Name = $"Hero {seat}", JobId = JobId, Level = random.NextInRange(1, 40) },
                Online = true,
                Mode = 1
            });
    }

    /// <summary>Revives dead heroes at random times, as long as the level allows it.</summary>
    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        // The roll comes before any look at the hero's state, so the number of draws does not
        // depend on who is dead. Whether a revival is possible is left to TryRevive.
        foreach (var hero in battle.Heroes)
            if (random.RollPercentChance(3))
                RandomBattleRun.TryRevive(hero);
    }

    /// <summary>
    /// Describes each attribute of six enums in an AttributeListingConfig, then adds the actual
    /// attribute values of heroes and monsters. The enum type decides the id and the enum member
    /// the subId, and other configs refer to an attribute by this pair.
    /// </summary>
    private static void AddAttributes(RandomBattleContent content, RandomSource random)
    {
        (BATTLE_ATTR_TYPE Kind, Type Members)[] kinds =
        [
            (BATTLE_ATTR_TYPE.BaseAttr, typeof(BATTLE_BASE_ATTR)), (BATTLE_ATTR_TYPE.HighAttr, typeof(BATTLE_HIGH_ATTR)),
            (BATTLE_ATTR_TYPE.Element, typeof(BATTLE_ELEMENT_ATTR)), (BATTLE_ATTR_TYPE.Extra, typeof(BATTLE_EXTRA_ATTR)),
            (BATTLE_ATTR_TYPE.Abnormal, typeof(BATTLE_ABNORMAL_ATTR)), (BATTLE_ATTR_TYPE.Angry, typeof(BATTLE_ANGRY_ATTR)),
        ];
        // Drawn once and combined below with each attribute's name. The listings therefore take a
        // single draw from the shared source, however many attributes the enums have.
        int number = random.NextSeed();
        foreach (var (kind, members) in kinds)
        {
            // The six enums have no common type, so the members are handled as Enum and the entry
            // called "Max" is excluded by its name.
            foreach (var member in Enum.GetValues(members).Cast<Enum>().Where(member => member.ToString() != "Max"))
            {
                // Each attribute has its own source, named for example "HighAttr PhyDef". A new or
                // reordered enum member thus leaves the draws of the other attributes unchanged.
                var memberRandom = new RandomSource(number, $"{kind} {member}");
                // The name suffix decides the scale: DexRate counts as a rate and gets the link
                // value 0.001, while PhyDef gets a whole number from 1 to 5. A link to a base
                // attribute is rolled for HighAttr members, at 15 percent. For the Extra members
                // from EleDef to SlowDef, buffAttr holds the member's number minus 4, so number 6
                // would give 2; this relies on the numeric order of that enum.
                content.Add(new AttributeListingConfig
                {
                    id = (int)kind,
                    subId = Convert.ToInt32(member),
                    isRate = member.ToString().EndsWith("Rate"),
                    isNegative = member is BATTLE_EXTRA_ATTR.Stiffness,
                    // Some attributes also depend on one of the four base attributes.
                    link = kind == BATTLE_ATTR_TYPE.HighAttr && memberRandom.RollPercentChance(15) ? new()
                    {
                        mainType = (int)BATTLE_ATTR_TYPE.BaseAttr,
                        subType = memberRandom.NextBelow(4)
                    } : null,
                    linkRanges = [new() { value = member.ToString().EndsWith("Rate") ? 0.001f : memberRandom.NextInRange(1, 5) }],
                    buffAttr = kind == BATTLE_ATTR_TYPE.Extra && member is >= BATTLE_EXTRA_ATTR.EleDef and <= BATTLE_EXTRA_ATTR.SlowDef
                        ? new() { type = memberRandom.NextInRange(1, 2), value = Convert.ToInt32(member) - 4 } : null,
                });
            }
        }
        // The first set belongs to the heroes, through the job's jobAttrId. The second belongs to
        // monsters; BattleModeGenerator refers to it as unitAttrId.
        foreach (int id in (int[])[JobId, MonsterGenerator.UnitAttributesId])
        {
            // Heroes get 9000 health and monsters 4000. The other values use the same ranges for
            // both but are drawn separately. Rates are fractions, so a dodgeRate of 0.1 means 10
            // percent.
            content.Add(new UnitAttrConfig
            {
                id = id,
                baseStr = random.NextInRange(10, 60),
                baseSpr = random.NextInRange(10, 60),
                baseSou = random.NextInRange(10, 60),
                baseBon = random.NextInRange(10, 60),
                maxHp = id == JobId ? 9000 : 4000,
                maxMp = 1000,
                phyAtk = random.NextInRange(200, 900),
                magicAtk = random.NextInRange(200, 900),
                phyDef = random.NextInRange(20, 90),
                magicDef = random.NextInRange(20, 90),
                hpRecover = random.NextInRange(0, 20),
                mpRecover = 20,
                dexRate = 1,
                dodgeRate = random.NextFloat(0, 0.1f),
                phyCritRate = random.NextFloat(0, 0.4f),
                magicCritRate = random.NextFloat(0, 0.4f),
                critDamageRate = 1.5f,
                moveSpeedRate = 1,
                attackSpeedRate = random.NextFloat(0.8f, 1.3f),
                castingSpeedRate = random.NextFloat(0.8f, 1.3f),
                disorderRate = random.NextFloat(0, 0.3f),
                disorderDamageRate = 0.3f,
                angryMaxPointInt = 120,
                angryRecoverInt = 60,
                angryTimeInt = 2000,
                angryCoolDownInt = 3000,
                angryEffectInt = 200,
            });
        }
    }

    /// <summary>
    /// Nearly everything is fixed; the one random setting is groundingfloatUpGravityPerPulses,
    /// which is 0 or 1000. The animation names must occur in Clips. The ids point to content of
    /// other generators: rebirthBuffId 1 is the first buff of BuffGenerator, and heroRebirthMonster
    /// comes from SummonGenerator. SetModeRules in BattleModeGenerator later fills in further
    /// fields of this object.
    /// </summary>
    private static BattleGlobalConfig CreateGlobalConfig(RandomSource random) => new()
    {
        walkSpeedFactor = 400,
        runSpeedFactor = 1000,
        zSpeedFactor = 700,
        gravityFactor = -25000,
        floatUpGravityRate = 1000,
        nowelX = 60,
        groundingfloatUpGravityRates = [1300],
        groundingfloatUpGravityRatePerPulses = [100],
        groundingfloatUpGravityPerPulses = [random.Choose(0, 1000)],
        attackZScale = 1,
        breakFloatDuration = 200,
        fallBackForceX = 1500,
        fallBackForceY = 4000,
        fallTime = 500,
        floatAniChangeTime = 120,
        getUpDurations = [300, 400, 350],
        getUpDurationPvps = [300, 250, 300],
        standProtectDistance = 1000,
        standProtectSpeed = 4000,
        birthAniPlayTime = 300,
        idlePeaceDuration = 8000,
        animBlending = 0.12f,
        flashTime = 120,
        invincibleAlpha = 0.5f,
        birthAniName = "birth",
        deathAniName = "death",
        winAniName = "win",
        idleAniName = "idle",
        walkAniName = "walk",
        runAniName = "run",
        battleIdle1Name = "idle",
        battleIdle2Name = "idle",
        hurtAniName = "hurt",
        frontHurtAniNames = ["hurt"],
        backHurtAniNames = ["hurt"],
        hardEnterAniName = "hurt",
        hardloopAniName = "hurtLoop",
        fallAniName = "fall",
        floatFallAniName = "lie",
        lyingHitAniNames = ["lie"],
        getupAniName = "getup",
        getupAniNamePvp = "getup",
        floatUpAniName = "float",
        floatTopAniName = "float",
        floatDownAniName = "float",
        floatLowAniName = "float",
        floatHitAniNames = ["float"],
        airUpAniName = "air",
        airTopAniName = "air",
        airDownAniName = "air",
        airLowAniName = "land",
        grabFloatAniNames = ["held"],
        grabGroundAniNames = ["held"],
        sleepAniName = "stun",
        stunAniName = "stun",
        cameraHeight = 5,
        cameraDistance = 14,
        cameraAngle = 15,
        cameraPersp = true,
        cameraLOSSize = 5,
        cameraFOV = 28,
        cameraNearClip = 1,
        cameraFarClip = 60,
        battleComboInterval = 3000,
        maxHurtValue = 99999999,
        healthUpdate = 100,
        hudMaxY = 4,
        battleEnterBlackTime = 100,
        rebirthTime = 10,
        rebirthNoHurtTime = 500,
        heroRebirthMonster = SummonGenerator.RevivalSummonMonsterId,
        rebirthBuffId = 1,
        commonDeathEffect = "Vanish",
        runeMaxNum = 5,
        runeLifeTimes = [3000, 3000, 3000, 3000, 3000],
        AbnormalElectricitys = [1, 1500],
        AbnormalBleedings = [5, 1500, 100],
        AbnormalBanes = [5, 1500],
        AbnormalBurns = [5, 1500],
        AbnormalTears = [1, 1500],
        AbnormalPlagues = [5, 1500],
        AbnormalBeHitCD = 500,
        AbnormalInterval = 300,
        AbnormalInterval2 = 300,
        stoneBuffCoefficient = 2,
        IsSkillPropertyCache = true,
        bossHpColor1s = [1, 0, 0, 1],
        bossHpColor2s = [1, 0, 0, 1],
        bossHpColor3s = [1, 0, 0, 1],
        bossHpColor4s = [1, 0, 0, 1],
    };
}
