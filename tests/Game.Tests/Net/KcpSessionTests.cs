namespace Frameward.Game.Tests.Net;

public class KcpSessionTests
{
    private readonly byte[] _buffer = new byte[UdpLink.MostMessageBytes];
    private uint _now;

    [Fact]
    public void ItSaysByteForByteWhatAConformingPeerSaid()
    {
        string[] lines = File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "Net/kcp-vectors.txt"));
        KcpSession session = null!;
        var said = new List<string>();
        int calls = 0;
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i] is "" or ['#' or '>', ..])
                continue;
            string[] words = lines[i].Split(' ');
            said.Clear();
            if (words[0] == "open")
            {
                _now = uint.Parse(words[2]);
                session = new KcpSession(uint.Parse(words[1]), () => _now, datagram => said.Add("out" + Convert.ToHexString(datagram)));
                session.Update();
            }
            else
            {
                Call(session, words, said);
            }
            var expected = lines.Skip(i + 1).TakeWhile(line => line.StartsWith('>')).Select(line => line.Split(' '))
                .Select(answer => answer[1] + Convert.ToHexString(Bytes(answer[2..])));
            Assert.Equal($"line {i + 1}: {string.Join(' ', expected)}", $"line {i + 1}: {string.Join(' ', said)}");
            calls++;
        }
        Assert.True(calls > 60);
    }

    [Fact]
    public void MessagesArriveWholeAndInOrderThroughLossDoublesAndDisorder()
    {
        var dice = new Random(1);
        var underWay = new System.Collections.Generic.PriorityQueue<(int To, byte[] Datagram), long>();
        KcpSession Side(int other) => new(7, () => _now, datagram =>
        {
            for (int copies = dice.Next(10) switch { < 3 => 0, 3 => 2, _ => 1 }; copies > 0; copies--)
                underWay.Enqueue((other, datagram.ToArray()), _now + dice.Next(150));
        });
        KcpSession[] sides = [Side(1), Side(0)];
        var sent = new Queue<byte[]>(Enumerable.Range(0, 600).Select(_ => dice.GetItems<byte>([1, 2, 3], dice.Next(4000))));
        Assert.All(sent, message => Assert.True(sides[0].Send(message)));

        for (; sent.Count > 0 && _now < 300_000; _now += 10)
        {
            while (underWay.TryPeek(out var next, out long due) && due <= _now)
                sides[next.To].Input(underWay.Dequeue().Datagram);
            Array.ForEach(sides, side => side.Update());
            // The reader begins late, so that its window closes and has to open again.
            while (_now > 5000 && sides[1].TryReceive(_buffer, out int length))
                Assert.Equal(sent.Dequeue(), _buffer[..length]);
        }
        Assert.Empty(sent);
        Assert.False(sides[0].IsDead);
    }

    [Theory]
    [InlineData(UdpLink.MostMessageBytes, false)]
    [InlineData(UdpLink.MostMessageBytes + 1, true)]
    public void AMessageThatNobodyCanTakeEndsTheSession(int size, bool isDead)
    {
        var reader = new KcpSession(7, () => 0, _ => { });
        new KcpSession(7, () => 0, reader.Input).Send(new byte[size]);
        Assert.Equal((!isDead, isDead), (reader.TryReceive(_buffer, out _), reader.IsDead));
    }

    private static byte[] Bytes(string[] groups) => [.. groups.Select(group => group.Split('*'))
        .SelectMany(parts => Enumerable.Repeat(Convert.FromHexString(parts[0]), parts.Length > 1 ? int.Parse(parts[1]) : 1))
        .SelectMany(bytes => bytes)];

    private void Call(KcpSession session, string[] words, List<string> said)
    {
        _now = uint.Parse(words[0]);
        bool wasDead = session.IsDead;
        switch (words[1])
        {
            case "send" when !session.Send(Bytes(words[2..])):
                said.Add("refused");
                break;
            case "input":
                session.Input(Bytes(words[2..]));
                break;
            case "update":
                session.Update();
                break;
            case "run":
                for (int i = int.Parse(words[2]); i > 0; i--)
                {
                    _now += uint.Parse(words[3]);
                    session.Update();
                }
                break;
            case "recv" when session.TryReceive(_buffer, out int length):
                said.Add("message" + Convert.ToHexString(_buffer, 0, length));
                break;
        }
        if (session.IsDead && !wasDead)
            said.Add("dead");
    }
}
