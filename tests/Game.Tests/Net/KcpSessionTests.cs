/*
 * Drives KcpSession in memory, without sockets, on a clock that the tests move by hand. One test
 * replays a text script and compares what the session emits with recorded answers. Another joins
 * two sessions through a simulated bad network, and the last probes the size limit. Sessions read
 * _nowMs through a callback, so it must be changed before the call that should see the new time.
 */
namespace Frameward.Game.Tests.Net;

public class KcpSessionTests
{
    private readonly byte[] _buffer = new byte[UdpLink.MaxMessageBytes];
    private uint _nowMs;

    [Fact]
    public void OutputMatchesTestVectors()
    {
        // Empty lines and lines starting with # are skipped. Any other line is a command, and the
        // > lines directly below it list the answers it must produce.
        string[] lines = File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "Net/kcp-vectors.txt"));
        KcpSession session = null!;
        var output = new List<string>();
        int calls = 0;
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i] is "" or ['#' or '>', ..])
                continue;
            string[] words = lines[i].Split(' ');
            output.Clear();
            if (words[0] == "open")
            {
                // The clock is set first so that the session starts at the scripted time.
                // Datagrams from the first Update count as answers to the open line.
                _nowMs = uint.Parse(words[2]);
                session = new KcpSession(uint.Parse(words[1]), () => _nowMs, datagram => output.Add("out" + Convert.ToHexString(datagram)));
                session.Update();
            }
            else
            {
                RunCommand(session, words, output);
            }
            // An answer line "> out 0A*2 FF" becomes "out0A0AFF", the form in which the callback
            // records a datagram. The first line without > ends the answers.
            var expected = lines.Skip(i + 1).TakeWhile(line => line.StartsWith('>')).Select(line => line.Split(' '))
                .Select(answer => answer[1] + Convert.ToHexString(ParseBytes(answer[2..])));
            Assert.Equal($"line {i + 1}: {string.Join(' ', expected)}", $"line {i + 1}: {string.Join(' ', output)}");
            calls++;
        }
        // Without this check, an empty or truncated vector file would pass without comparing
        // anything.
        Assert.True(calls > 60);
    }

    [Fact]
    public void MessagesArriveInOrderDespiteLossDuplicatesAndReordering()
    {
        var random = new Random(1);
        var datagramsInTransit = new System.Collections.Generic.PriorityQueue<(int To, byte[] Datagram), long>();
        KcpSession CreateSession(int other) => new(7, () => _nowMs, datagram =>
        {
            // Of ten equally likely values, three drop the datagram, one doubles it and six
            // deliver it once. Each copy draws its own delay of 0 to 149 ms, so later datagrams
            // can overtake earlier ones.
            for (int copies = random.Next(10) switch { < 3 => 0, 3 => 2, _ => 1 }; copies > 0; copies--)
                datagramsInTransit.Enqueue((other, datagram.ToArray()), _nowMs + random.Next(150));
        });
        KcpSession[] sessions = [CreateSession(1), CreateSession(0)];
        var sent = new Queue<byte[]>(Enumerable.Range(0, 600).Select(_ => random.GetItems<byte>([1, 2, 3], random.Next(4000))));
        Assert.All(sent, message => Assert.True(sessions[0].Send(message)));

        // The time limit turns a stalled transfer into a failed assertion instead of an endless
        // loop.
        for (; sent.Count > 0 && _nowMs < 300_000; _nowMs += 10)
        {
            while (datagramsInTransit.TryPeek(out var next, out long due) && due <= _nowMs)
                sessions[next.To].Input(datagramsInTransit.Dequeue().Datagram);
            Array.ForEach(sessions, session => session.Update());
            // Read nothing for the first 5 s, so that the receive window fills up and has to reopen.
            while (_nowMs > 5000 && sessions[1].TryReceive(_buffer, out int length))
                Assert.Equal(sent.Dequeue(), _buffer[..length]);
        }
        Assert.Empty(sent);
        Assert.False(sessions[0].IsDead);
    }

    [Theory]
    [InlineData(UdpLink.MaxMessageBytes, false)]
    [InlineData(UdpLink.MaxMessageBytes + 1, true)]
    public void OversizedMessageEndsSession(int size, bool isDead)
    {
        var reader = new KcpSession(7, () => 0, _ => { });
        // The sender's output goes straight into the reader, so Send alone must deliver all the
        // data; neither session is updated.
        new KcpSession(7, () => 0, reader.Input).Send(new byte[size]);
        Assert.Equal((!isDead, isDead), (reader.TryReceive(_buffer, out _), reader.IsDead));
    }

    /// <summary>
    /// Turns hex groups with an optional repeat count into bytes: "0A0B*2 FF" gives 0A 0B 0A 0B FF.
    /// </summary>
    private static byte[] ParseBytes(string[] groups) => [.. groups.Select(group => group.Split('*'))
        .SelectMany(parts => Enumerable.Repeat(Convert.FromHexString(parts[0]), parts.Length > 1 ? int.Parse(parts[1]) : 1))
        .SelectMany(bytes => bytes)];

    private void RunCommand(KcpSession session, string[] words, List<string> output)
    {
        _nowMs = uint.Parse(words[0]);
        bool wasDead = session.IsDead;
        switch (words[1])
        {
            // The guard itself performs the send. An accepted message matches no case and adds no
            // answer of its own.
            case "send" when !session.Send(ParseBytes(words[2..])):
                output.Add("refused");
                break;
            case "input":
                session.Input(ParseBytes(words[2..]));
                break;
            case "update":
                session.Update();
                break;
            case "run":
                // "100 run 3 10" updates at 110, 120 and 130 ms.
                for (int i = int.Parse(words[2]); i > 0; i--)
                {
                    _nowMs += uint.Parse(words[3]);
                    session.Update();
                }
                break;
            case "recv" when session.TryReceive(_buffer, out int length):
                output.Add("message" + Convert.ToHexString(_buffer, 0, length));
                break;
        }
        // Only the command during which the session dies reports it, after its other answers.
        if (session.IsDead && !wasDead)
            output.Add("dead");
    }
}
