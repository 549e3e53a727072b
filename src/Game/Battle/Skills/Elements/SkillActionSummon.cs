using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Summons monsters, destructibles, regions and unit spawners on the configured frames.</summary>
public sealed class SkillActionSummon : SkillAction<SkillActionSummonData>
{
    /// <summary>The default id of the invisible monster that casts a skill on behalf of the original caster.</summary>
    private const int DefaultProxyCasterId = 1;

    // Values of lvSource, which defines where a summoned monster gets its level from
    private const int LevelSourceCaster = 1, LevelSourceSkill = 2;

    public override void DoAction(int frameIndex)
    {
        if (!m_Data.summonFrames.TryGetValue(frameIndex, out var frame))
            return;
        if (!frame.isDoActionLayer || (m_Actor.SkillController.PlayLayer & m_Data.layer) != 0)
            CreateEntity(frame);
    }

    /// <summary>Summons all entities configured for the given frame. If one cannot be created, the remaining ones are skipped.</summary>
    private void CreateEntity(SkillActionSummonFrameData frame)
    {
        var cast = CastSnapshot.FromSkill(m_Actor.SkillController.m_CurFreeSkill);
        var position = GetCasterPosition(frame);
        var rotation = frame.isCustomDirection ? new FVector3(0f, frame.direction == SkillSummonDirection.Left ? -90 : 90, 0) : m_Actor.GetRotation();
        int count = frame.isMultiMode
            ? SkillsConfig.GetSummonPerCount(cast.Config) + m_Actor.SkillExtraData.GetSkillExtraValue(SKILL_EXTRA_TYPE.SummonOnceMax,
                cast.Skill?.OriginalBaseSkillId
                ?? 0)
            : frame.swapNum;
        for (int i = 0; i < count; i++)
        {
            position = ChooseAndStoreSpawnPosition(frame, position);
            if (CreateSummon(frame, cast, position, rotation) is not { } entity)
                return;
            InitSummonedEntity(entity, frame, cast);
        }
    }

    /// <param name="previousPosition">The position of the previous summon, or of the caster. Used if no other position is available.</param>
    private FVector3 ChooseAndStoreSpawnPosition(SkillActionSummonFrameData frame, FVector3 previousPosition)
    {
        var place = BattleUnitCreater.GetRandomPosition(FindSpawnCenter(frame, previousPosition), frame.swapAreaType, frame.radius, frame.rect);
        if (frame.offsetType == SkillSummonOffsetType.JoyAppointPos)
            place = m_Actor.CurScene.FindFreePosition(place);
        else if (m_Actor.CurScene.BlockData.IsInBlock(place))
            place = frame is { offsetType: SkillSummonOffsetType.ActorDir, isOutSceneMoveActor: true } ? ClampToRoomAndShiftCaster(place)
                : GetCasterPosition(frame);
        m_Actor.SetTagPos(BattlePosTag.SUMMON, place);
        if (frame.customTag != null)
            m_Actor.SetTagPos(frame.customTag, place);
        return place;
    }

    private FVector3 GetCasterPosition(SkillActionSummonFrameData frame) => MoveToGround(frame, m_Actor.GetPosition());

    /// <summary>
    /// Moves a position to the caster's ground level, because summons of a caster in the air must stand on the ground. Does not move a monster that only casts a
    /// skill.
    /// </summary>
    private FVector3 MoveToGround(SkillActionSummonFrameData frame, FVector3 position) =>
        frame.summonType == SkillSummonType.SkillFreeMonster ? position : position with { y = m_Actor.GetCacheBirthHeight() };

    private FVector3 FindSpawnCenter(SkillActionSummonFrameData frame, FVector3 previousPosition)
    {
        var offset = frame.offset;
        switch (frame.offsetType)
        {
            case SkillSummonOffsetType.ActorDir:
                return GetCasterPosition(frame) + offset with { x = m_Actor.GetFaceDirection() * offset.x };
            case SkillSummonOffsetType.ScenePos:
                return new FVector3(m_Actor.CurScene.Room.Position) + offset;
            case SkillSummonOffsetType.TargetPos:
                return (FindTarget() is { } target ? target.GetPosition() + offset : previousPosition) with { y = 0 };
            case SkillSummonOffsetType.LocatePos:
                bool isFound = BattleHelper.TrajectLocateTargetPos(m_Actor, (TRAJECTORY_POS_TYPE)frame.offsetSubType, true, out var located) != null;
                return ((isFound ? located : m_Actor.GetPosition()) + offset) with { y = 0 };
            case SkillSummonOffsetType.JoyAppointPos when m_Actor is BattleHero hero && hero.GetCursorSkillFreePos() is var cursor && cursor != FVector3.up:
                return MoveToGround(frame, cursor);
            default:
                return previousPosition;
        }
    }

    /// <summary>If the caster is a monster, returns its AI target. Otherwise, returns the closest enemy in front of the caster.</summary>
    private BattleUnit? FindTarget()
    {
        if (m_Actor is not BattleMonster)
            return m_Actor.CurScene.GetClosestEnemy(m_Actor, true, int.MaxValue, false);
        if (m_Actor.Agent?.Target is { } target)
            return target;
        GameLog.LogWarning("Skill summon monster has no target!");
        return null;
    }

    /// <summary>Clamps a position to the room, and shifts the caster along x by the same amount.</summary>
    private FVector3 ClampToRoomAndShiftCaster(FVector3 place)
    {
        var (alongX, alongZ) = (m_Actor.CurScene.BlockData.GetLimitX(), m_Actor.CurScene.BlockData.GetLimitZ());
        var inside = new FVector3(BattleHelper.ClampInt(place.x, alongX.x, alongX.y), place.y, BattleHelper.ClampInt(place.z, alongZ.x, alongZ.y));
        m_Actor.SetPosition(m_Actor.GetPosition() + new FVector3(inside.x - place.x, 0, 0), true);
        return inside;
    }

    private BattleEntity? CreateSummon(SkillActionSummonFrameData frame, in CastSnapshot cast, FVector3 position, FVector3 rotation)
    {
        int id = ChooseSummonId(frame);
        var summon = frame.isMultiMode && id == 0 ? null : DataManager.GetContainer<SummonsConfig>().GetData(id, cast.SkillId);
        if (frame.summonType == SkillSummonType.SkillFreeMonster)
            return CreateProxyCaster(frame, cast, summon, position, rotation);
        if (summon == null)
        {
            GameLog.LogWarning($"Summon Config not exist: {id}, isMultiSummon: ${frame.isMultiMode}");
            return null;
        }
        return frame.summonType == SkillSummonType.MONSTER
            ? CreateMonster(frame, cast, summon, position, rotation)
            : CreateNonMonsterEntity(frame.summonType, summon.relatedId, position, rotation);
    }

    private static int ChooseSummonId(SkillActionSummonFrameData frame)
    {
        if (!frame.isMultiMode)
            return frame.configId;
        int index = frame.weights.Count == 0 ? -1 : BattleRandom.RandomWeight(frame.weights);
        return index < 0 ? 0 : frame.multiValueList[index].id;
    }

    /// <summary>
    /// Creates a destructible object, a region or a unit spawner. If the caster already has the maximum number of regions with this id, removes the oldest one.
    /// </summary>
    private BattleEntity? CreateNonMonsterEntity(SkillSummonType type, int configId, FVector3 position, FVector3 rotation)
    {
        var scene = m_Actor.CurScene;
        switch (type)
        {
            case SkillSummonType.DESTRUCTIBLE:
                var destructible = scene.CreateNeutralDestructible(configId, position, rotation);
                if (destructible == null)
                    GameLog.LogWarning("Summon nonexistent Destructible:" + configId);
                return destructible;
            case SkillSummonType.REGION:
                if (BattleScene.FindRegionConfig(configId) == null)
                    return null;
                scene.CheckDestorySameRegion(configId, m_Actor.EntityIndex);
                return scene.CreateRegion(configId, position, rotation, m_Actor);
            case SkillSummonType.SummonPoint:
                var creater = scene.CreateUnitCreater(configId, position, rotation);
                creater?.SetMasterActor(m_Actor);
                return creater;
            default:
                GameLog.LogError("The summoned type is not supported:" + type);
                return null;
        }
    }

    private BattleMonster? CreateMonster(SkillActionSummonFrameData frame, in CastSnapshot cast, SummonConfig summon, FVector3 position, FVector3 rotation)
    {
        if (FindMonsterConfig(summon.relatedId) is not { } config || HasReachedSummonLimit(cast))
            return null;
        int skillLevel = cast.Level;
        return m_Actor.CurScene.CreateMonster(CreateMonsterData(config, frame, cast, summon), m_Actor, position, rotation, true, monster =>
        {
            SetLevelAndAttributes(monster, summon, skillLevel);
            monster.UpdateCamp();
        });
    }

    private void SetLevelAndAttributes(BattleMonster monster, SummonConfig summon, int skillLevel)
    {
        if (summon.lvSource == LevelSourceSkill)
            monster.ResetLevel(summon.iniLv + summon.lvSourceRate * (skillLevel - 1) / 1000);
        else if (summon.lvSource == LevelSourceCaster)
            monster.ResetLevel(m_Actor.GetLevel());
        if (TryApplyLevelAttributes(monster, summon) | TryApplyScaledOwnerAttributes(monster, summon))
            monster.ResetAttr();
    }

    /// <summary>Creates a monster that casts a single skill on behalf of the caster, with the damage modifiers of the current cast.</summary>
    private BattleMonster? CreateProxyCaster(SkillActionSummonFrameData frame, in CastSnapshot cast, SummonConfig? summon, FVector3 position,
        FVector3 rotation)
    {
        if (FindMonsterConfig(frame.configId == 0 ? DefaultProxyCasterId : frame.configId) is not { } original)
            return null;
        var config = BattleHelper.DeepClone(original);
        config.attackSkillID = frame.invisibleSkillId != 0 ? frame.invisibleSkillId : DataManager.GetContainer<BattleGlobalsConfig>().Global.CommonCasterSkill;
        var monster = m_Actor.CurScene.CreateMonster(CreateMonsterData(config, frame, cast, summon), m_Actor, position, rotation, true,
            static monster => monster.UpdateCamp());
        monster.createFrame = (int)BattleHelper.GetCurFrame();
        monster.ClearSkill(config.attackSkillID);
        if (DataManager.GetContainer<SkillsConfig>().GetData(config.attackSkillID) is { } row)
        {
            var skill = BattleHelper.DeepClone(row);
            if (!string.IsNullOrEmpty(frame.skillJson))
                skill.skillActon = skill.skillActonPvp = frame.skillJson;
            monster.AddSkill(skill);
            AddSkillModifier(monster, skill, SKILL_EXTRA_TYPE.FinalDamage, cast.Skill?.GetSkillExtraDamage(cast.UniHash) ?? 0);
            AddSkillModifier(monster, skill, SKILL_EXTRA_TYPE.SkillIncreaseRate, cast.Skill?.GetSkillExtraIncreaseRate(cast.UniHash) ?? 0);
        }
        return monster;
    }

    /// <summary>Adds a modifier with unlimited uses to the monster's skill, unless the value is 0.</summary>
    private static void AddSkillModifier(BattleMonster monster, SkillConfig skill, SKILL_EXTRA_TYPE type, int value)
    {
        if (value != 0)
            monster.SkillExtraData.AddSkillExtraData((int)type, value, -1, [skill.initialId]);
    }

    private static MonsterConfig? FindMonsterConfig(int id)
    {
        var config = DataManager.GetContainer<MonstersConfig>().GetData(id);
        if (config == null)
            GameLog.LogWarning($"Summon nonexistent Monster: {id}");
        return config;
    }

    /// <summary>Creates the monster's data. SummonConfig.skillLvSource determines whether the monster's skills use the level of the summoning skill.</summary>
    private static LevelMonsterData CreateMonsterData(MonsterConfig config, SkillActionSummonFrameData frame, in CastSnapshot cast, SummonConfig? summon)
    {
        var data = new LevelMonsterData(config) { m_BornBuffArray = frame.buffList };
        data.CheckSkillLv(summon, cast.Level);
        return data;
    }

    private bool HasReachedSummonLimit(in CastSnapshot cast)
    {
        int maxSummons = SkillsConfig.GetSummonMaxCount(cast.Config);
        if (maxSummons <= 0)
            return false;
        var living = ObjectPool<List<BattleMonster>>.Alloc();
        m_Actor.CurScene.GetAllSummon(m_Actor.EntityIndex, cast.BaseSkillId, living);
        bool isFull = living.Count >= maxSummons;
        ObjectPool<List<BattleMonster>>.Free(living);
        return isFull;
    }

    private static bool TryApplyLevelAttributes(BattleMonster monster, SummonConfig summon)
    {
        if (summon.monsterUnitAttrId == 0)
            return false;
        var row = DataManager.GetContainer<MonsterUnitAttrsConfig>().GetUnitAttrId(summon.monsterUnitAttrId, monster.MonsterLevel);
        int attrId = MonsterUnitAttrsConfig.GetAttrId(row);
        if (attrId != 0)
            BattleUnitData.ResetAttr(monster, attrId, monster.MonsterLevel);
        return attrId != 0;
    }

    private bool TryApplyScaledOwnerAttributes(BattleMonster monster, SummonConfig summon)
    {
        if (SummonsConfig.GetOwnerAttrRates(summon) is not { Length: > 0 } attributeRates || m_Actor.UnitData.Attr is not { } ownerAttributes)
            return false;
        foreach (var attributeRate in attributeRates)
        {
            monster.Attr.ClearAttr(attributeRate.mainType, attributeRate.subType);
            monster.Attr.SetOriginProperty(attributeRate.mainType, attributeRate.subType,
                ownerAttributes.GetValue(attributeRate.mainType, attributeRate.subType) * new FFactor(attributeRate.rate));
        }
        return true;
    }

    private void InitSummonedEntity(BattleEntity entity, SkillActionSummonFrameData frame, in CastSnapshot cast)
    {
        entity.SetMasterId(m_Actor.EntityIndex, m_Actor.Type);
        entity.SetMasterFreeSkill(cast.SkillId, cast.UniHash);
        entity.SetLiveLink(frame.isDeadWhenActorDead);
        entity.SetUseLifetime(frame.isDeadByTime);
        entity.SetLifeTime(frame.aliveTime);
        if (frame.summonType == SkillSummonType.MONSTER && entity is BattleMonster { monsterType: MONSTER_TYPE.JobSummon } helper)
        {
            m_Actor.EventDispatcher.SendLogicEvent(
                BATTLE_UNIT_EVENT.OnSummonMonster, helper.EntityIndex, cast.BaseSkillId, helper.monsterData.config.id, cast.SkillId);
            helper.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnMasterSet);
            helper.SetWeaponElementTypes(m_Actor.DamageElementList);
        }
        if (frame.IsHideAvatar && entity is BattleActor actor)
            BattleHelper.AvatarShowAndHide(actor, false);
    }

    /// <summary>
    /// A copy of the cast data. It is required because event listeners can end the cast before all entities are summoned. Skill is null if the timeline is
    /// played without a skill.
    /// </summary>
    private readonly record struct CastSnapshot(BattleSkill? Skill, SkillConfig? Config, int SkillId, int UniHash)
    {
        /// <summary>The skill id without the level. All levels of a skill share it.</summary>
        public int BaseSkillId => Config?.initialId ?? 0;
        public int Level => Config?.level ?? 0;

        public static CastSnapshot FromSkill(BattleSkill? skill) => new(skill, skill?.RealSkillConfig, skill?.RealSkillId ?? 0, skill?.UniHash ?? 0);
    }
}
