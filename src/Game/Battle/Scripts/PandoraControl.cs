namespace Frameward.Game.Battle.Scripts;

/// <summary>The battle scripts that are open on a unit.</summary>
public partial class PandoraControl(BattleUnit owner) : UnitControl(owner)
{
    /// <summary>Opens a script and answers the id of its runner, 0 when nothing was opened. No caster stands for the owner.</summary>
    public int OpenPandora(BattleUnit? caster, int id, params ReadOnlySpan<EventArg> args) => 0; // UNBUILT

    /// <summary>Closes a runner; a script without runners ends at the next dispose pass.</summary>
    public void ClosePandoraByUid(int runnerId) { } // UNBUILT

    /// <summary>Ends the scripts that have no runner left.</summary>
    public void UpdateDispose() { } // UNBUILT

    public void UpdateLogic(int delta) { } // UNBUILT

    public void ClearPandora() { } // UNBUILT
}
