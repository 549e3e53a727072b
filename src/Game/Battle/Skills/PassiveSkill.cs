namespace Frameward.Game.Battle.Skills;

public partial class PassiveSkill : IDispose
{
    public void Dispose()
    {
    }
    // UNBUILT
    public int m_HashCode { get; }
    public SkillConfig? SkillConfig { get; }
}
