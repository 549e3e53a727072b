using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Fades parts of the UI while the element is playing. Only affects the caster's own player.</summary>
public sealed class SkillActionUIAlphe : SkillAction<SkillActionUIAlphaData>
{
    private bool _isFaded;

    public override void StartAction(int frameIndex)
    {
        _isFaded = m_Actor.IsMainActor();
        if (_isFaded)
            GameLuaBridge.SkillActionUIAlphe(m_Data.listSelectPos, m_Data.alpha);
    }

    public override void EndAction(int frameIndex) => Clear();
    public override void BreakAction(int frameIndex) => Clear();
    public override void OnDisabled(int frameIndex) => Clear();

    public override void Clear()
    {
        if (_isFaded)
            GameLuaBridge.SkillActionUIAlphe(m_Data.listSelectPos, 1);
        _isFaded = false;
    }
}

public sealed class SkillActionUIAlphaData(SkillActionUIAlphaItem item) : ISkillActionData
{
    public readonly float alpha = item.alpha;
    public readonly List<int> listSelectPos = item.listSelectPos;
}
