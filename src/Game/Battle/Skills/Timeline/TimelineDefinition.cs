using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.InputElements;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>The immutable data of a timeline. Created once per file and shared.</summary>
public sealed class TimelineDefinition
{
    public readonly SkillActionBaseData baseData;
    public readonly SkillActionFrameData[] framesData;
    private readonly List<TimelineElementFactory> _elementFactories = [];

    public TimelineDefinition(SkillActionDataBase file)
    {
        baseData = new SkillActionBaseData(file);
        framesData = new SkillActionFrameData[Math.Max(file.totalFrame, 0)];
        for (int frame = 0; frame < framesData.Length; frame++)
            framesData[frame] = new SkillActionFrameData();
        int ignoredCount = 0;
        foreach (var record in file.elementList)
            if (record == null || !Enum.IsDefined(record.type) || !TryAddRecord(record))
                ignoredCount++;
        if (ignoredCount > 0)
            GameLog.LogErrorFormat("SkillAction:{0} contains {1} elements that are ignored, because they are empty or have a wrong type",
                baseData.name, ignoredCount);
    }

    /// <summary>Creates the elements for one SkillActionData, which reuses them each time the timeline is played.</summary>
    internal SkillAction[] CreateTimelineElements()
    {
        var elements = new SkillAction[_elementFactories.Count];
        for (int i = 0; i < elements.Length; i++)
            elements[i] = _elementFactories[i].CreateElement();
        return elements;
    }

    /// <summary>
    /// Adds the hitboxes, hurtboxes, counter-hit window or timeline element defined by the record. Returns false if the class of the record does not match its
    /// type.
    /// </summary>
    private bool TryAddRecord(ISkillActionElement record)
    {
        switch (record)
        {
            case SkillActionAttackBoxItem { type: SkillActionElementType.AttackBox } attack:
                foreach (var (frame, box) in attack.attackBoxes)
                    AddAttackBox(frame, box);
                return true;
            case SkillActionHurtBoxItem { type: SkillActionElementType.HurtBox } hurt:
                foreach (var (frame, box) in hurt.hurtBoxes)
                    AddHurtBox(frame, box);
                return true;
            case SkillActionBreakHurtItem { type: SkillActionElementType.BreakHurt }:
                (baseData.breakHurtStart, baseData.breakHurtEnd) = (record.startFrame, record.endFrame);
                return true;
            case SkillActionComboItem { type: SkillActionElementType.Combo }:
                baseData.ExtendComboWindow(record.startFrame, record.endFrame);
                goto default;
            default:
                return AddFrameSkillAction(record);
        }
    }

    /// <summary>Adds the timeline element defined by the record. Returns false if the class of the record does not match its type.</summary>
    private bool AddFrameSkillAction(ISkillActionElement record)
    {
        if (TimelineElementFactory.CreateFactoryForRecord(record) is not { } factory)
            return false;
        factory.Data.InitFromRecord(this, record);
        int first = Math.Max(record.startFrame, 0), last = Math.Min(record.endFrame, framesData.Length - 1);
        for (int frame = first; frame <= last; frame++)
            framesData[frame].actions = [.. framesData[frame].actions, _elementFactories.Count];
        _elementFactories.Add(factory);
        return true;
    }

    private void AddAttackBox(int frame, AttackActionBoxItem item)
    {
        if (!HasFrame(frame))
            return;
        var effect = item.EffectID > 0 ? DataManager.GetContainer<BattleEffectsConfig>().GetData(item.EffectID) : null;
        if (effect == null && item.EffectID > 0)
            GameLog.LogErrorFormat("SkillAction:{0} attackbox's is not exist battleeffectconfig id:{1}", baseData.name, item.EffectID);
        framesData[frame].attackDatas = [.. framesData[frame].attackDatas, new FBoxData(item, (EFFECT_TARGET_TYPE)(effect?.effectTargetType ?? 0))];
    }

    private void AddHurtBox(int frame, HurtActionBox item)
    {
        if (HasFrame(frame))
            framesData[frame].hurtData = SkillActionData.CreateFBoxImp(item.Size, item.Offset);
    }

    private bool HasFrame(int frame) => frame >= 0 && frame < framesData.Length;
}

/// <summary>The boxes and elements of one frame.</summary>
public sealed class SkillActionFrameData
{
    public FBoxData[] attackDatas { get; internal set; } = [];
    /// <summary>The caster's hurtbox in this frame, or null for the default one.</summary>
    public FBoxImp? hurtData { get; internal set; }
    /// <summary>The elements of this frame, as indices into <see cref="SkillActionData.actionData"/>.</summary>
    public int[] actions { get; internal set; } = [];
}
