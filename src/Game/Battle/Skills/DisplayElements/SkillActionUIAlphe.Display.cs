using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Fades parts of the UI while the element is playing. Only affects the player who controls the caster.</summary>
public sealed class SkillActionUIAlphe : SkillAction<SkillActionUIAlphaData>
{
    private bool _hasFadedUi;

    public override void StartAction(int frameIndex)
    {
        _hasFadedUi = m_Actor.IsMainActor();
        if (_hasFadedUi)
            GameLuaBridge.SkillActionUIAlphe(m_Data.listSelectPos, m_Data.alpha);
    }

    public override void EndAction(int frameIndex) => Clear();
    public override void BreakAction(int frameIndex) => Clear();
    public override void OnDisabled(int frameIndex) => Clear();

    public override void Clear()
    {
        if (_hasFadedUi)
            GameLuaBridge.SkillActionUIAlphe(m_Data.listSelectPos, 1);
        _hasFadedUi = false;
    }
}

public sealed class SkillActionUIAlphaData(SkillActionUIAlphaItem item) : ISkillActionData
{
    public readonly float alpha = item.alpha;
    public readonly List<int> listSelectPos = item.listSelectPos;
}
