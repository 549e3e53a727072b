using Netprotocol;

namespace Frameward.Trials.Tests.Themes;

/// <summary>What clients and the server order besides moves and skills. Each order arrives as it does from a peer.</summary>
public sealed class Orders : ITheme
{
    private static readonly FRAME_CUSTOM_TYPE[] Customs = [.. Enum.GetValues<FRAME_CUSTOM_TYPE>().Except([FRAME_CUSTOM_TYPE.HeroAIEnable])];

    public void Write(TrialContent content, RandomSource dice) { }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (!dice.Percent(4))
            return;
        var sender = battle.Heroes[dice.Below(battle.Heroes.Count)];
        int seat = sender.GetSeat();
        switch (dice.Below(6))
        {
            case 0:
                Arrive(battle, seat, new ReconnectBeginFrame());
                battle.Later(dice.Between(1, 40), () => Arrive(battle, seat, new ReconnectEndFrame()));
                break;
            case 1:
                Arrive(battle, seat, new SystemAddBuffFrame(), new FrameSyncAddBuffNet { BuffList = { dice.Some(0, 2, Grant) }, UniBuffList = { dice.Some(0, 2, Grant) } });
                break;
            case 2:
                string target = dice.Percent(50) ? "type:1" : $"type:0:{sender.EntityIndex}";
                Say(FRAME_CUSTOM_TYPE.LuaAddFrame, $"{target}|buff:{battle.Content.AnyId<BuffConfig>(dice)},pandora:{Scripts.Any(dice)}");
                break;
            default:
                Say(dice.ByName(Customs, custom => custom.ToString()), $"{dice.Below(5)}:{dice.Below(9)}");
                break;
        }

        void Say(FRAME_CUSTOM_TYPE type, string text) => Arrive(battle, type == FRAME_CUSTOM_TYPE.LuaAddFrame ? Giver() : seat, new CustomMsgFrame { MsgType = type, Args = text });

        static int Giver() => PeerBounds.FindGiver(ClientPlayer.BattleLevelInfo!.PlayerList.Where(player => player.BattleRobotInfo == null)
            .Select(player => player.Seat).Where(one => BattlePlayerManager.Instance.GetPlayerBySeat(one) != null));

        BattleBuffInfo Grant() => new()
        {
            AttachType = (int)dice.OneOf<ServerBuffAttachType>(),
            BuffId = battle.Content.AnyId<BuffConfig>(dice),
            Count = dice.Between(1, 3),
            BuffUid = dice.Between(1, 3)
        };
    }

    /// <summary>The server takes back what it gives to everybody who comes to life.</summary>
    public void Calm(TrialBattle battle) => Arrive(battle, 0, new SystemAddBuffFrame(), new FrameSyncAddBuffNet());

    private static void Arrive<T>(TrialBattle battle, int seat, T order, Google.Protobuf.IMessage? content = null) where T : FrameSyncCmd, new()
    {
        if (BattlePlayerManager.Instance.GetPlayerBySeat(seat) == null)
            return; // it has left
        var arrived = new T();
        if ((content ?? order.GetInputData()) is { } sent)
            arrived.SetValue(sent);
        battle.Arena.Command(seat, arrived);
    }
}
