namespace Frameward.Game.Battle.Skills;

public partial class PassiveSkill : IDispose
{
    public void Dispose()
    {
    }
}
