/*
 * Runs HTTP and file requests and checks status, text, errors and the files left on disk. The
 * constructor opens a loopback HttpListener and starts Serve, which answers one request after
 * another in the background, while SendAndWaitForCompletion drives the engine's frames by hand on
 * the test's side until the request is done. The path picks the answer: /text honours a Range
 * header, /whole ignores it, /echo returns the body, /never gets no answer and other paths get
 * 404. Dispose closes the listener first, which ends Serve.
 */
using System.Net;
using System.Text;

namespace Frameward.Engine.Tests.Files;

/// <summary>Tests HTTP requests against a local server that supports range requests.</summary>
public class HttpRequestTests : EngineTest
{
    private const string Content = "0123456789";

    private readonly HttpListener _server;
    private readonly TempFolder _tempFolder = new();
    private readonly string _root;

    public HttpRequestTests()
    {
        // Tries ports upward from 18400 so that one already in use doesn't fail the tests. At
        // 18500 the filter no longer matches and the exception escapes, which bounds the loop at
        // 101 attempts.
        for (int port = 18400; ; port++)
        {
            _server = new HttpListener();
            _root = $"http://127.0.0.1:{port}/";
            _server.Prefixes.Add(_root);
            try
            {
                _server.Start();
                break;
            }
            catch (HttpListenerException) when (port < 18500) { }
        }
        // Runs up to the first await and then returns here. The task is discarded, so the
        // exception that closing the listener raises in the pending GetContextAsync reaches no
        // test.
        _ = Serve();
    }

    public override void Dispose()
    {
        _server.Close();
        _tempFolder.Dispose();
        base.Dispose();
    }

    [Fact]
    public void RequestReturnsResponseOrError()
    {
        HttpRequest request = Http.Get(_root + "text");
        SendAndWaitForCompletion(request);
        Assert.Equal(("", 200, Content, "text/plain"), (request.Error, request.Status, request.Text, request.GetResponseHeader("content-type")));
        Assert.Equal(Content.Length, request.ReceivedBytes);

        SendAndWaitForCompletion(request = Http.Post(_root + "echo", "hello"u8.ToArray(), "application/json"));
        Assert.Equal("hello", request.Text);
        SendAndWaitForCompletion(request = Http.Get(_root + "missing"));
        Assert.Equal((404, true), (request.Status, request.Error != ""));
        // Nothing is expected to listen on port 1, so there is no response at all and Status stays
        // 0, unlike the 404 above.
        SendAndWaitForCompletion(request = Http.Get("http://127.0.0.1:1/"));
        Assert.Equal((0, true), (request.Status, request.Error != ""));
        SendAndWaitForCompletion(request = Http.Get(_root + "never").SetTimeout(0.05f));
        Assert.NotEqual("", request.Error);
    }

    [Fact]
    public void PartialDownloadIsResumedOrRestarted()
    {
        string file = _tempFolder["part"];
        File.WriteAllText(file, "0123");
        // The file holds bytes 0 to 3 and the server sends "456789" with status 206, so appending
        // gives the full content.
        SendAndWaitForCompletion(Http.Get(_root + "text").SetRange(4).SetOutputFile(file));
        Assert.Equal(Content, File.ReadAllText(file));

        // The file now has ten bytes, so a part starting at 4 doesn't join onto its end. The
        // request must fail and leave the file as it is.
        HttpRequest wrong = Http.Get(_root + "text").SetRange(4).SetOutputFile(file);
        SendAndWaitForCompletion(wrong);
        Assert.Equal((true, Content), (wrong.Error != "", File.ReadAllText(file)));
        SendAndWaitForCompletion(Http.Get(_root + "missing").SetOutputFile(file));
        Assert.Equal(Content, File.ReadAllText(file));

        // /whole answers 200 with everything despite the range, so the file must be replaced. The
        // longer old text would leave a tail behind if the file were overwritten without being
        // cut.
        File.WriteAllText(file, "old and longer than the new one");
        SendAndWaitForCompletion(Http.Get(_root + "whole").SetRange(4).SetOutputFile(file));
        Assert.Equal(Content, File.ReadAllText(file));
    }

    [Fact]
    public void MissingSourceIsNotReportedAsWriteError()
    {
        File.WriteAllText(_tempFolder["source"], Content);
        // The second request has a readable source but a folder as its output, so only there does
        // the writing fail.
        HttpRequest missingSource = Http.Get(_tempFolder["missing"]).SetOutputFile(_tempFolder["target"]), blockedTarget = Http.Get(_tempFolder["source"])
            .SetOutputFile(_tempFolder.Root);
        SendAndWaitForCompletion(missingSource);
        SendAndWaitForCompletion(blockedTarget);
        Assert.Equal((true, false), (missingSource.Error != "", missingSource.HasFileWriteError));
        Assert.Equal((true, true), (blockedTarget.Error != "", blockedTarget.HasFileWriteError));
    }

    [Fact]
    public void FailedDownloadLeavesNoFile()
    {
        Assert.True(Http.Download(_root + "text", _tempFolder["a/b"], out _));
        Assert.Equal(Content, File.ReadAllText(_tempFolder["a/b"]));
        Assert.False(Http.Download(_root + "missing", _tempFolder["a/c"], out string error));
        Assert.Contains("404", error);
        // Neither the target a/c nor a partial file under another name may remain after the 404.
        Assert.Equal([_tempFolder["a/b"]], Directory.GetFiles(_tempFolder["a"]));
        Assert.True(Http.Download("file://" + _tempFolder["a/b"], _tempFolder["a/c"], out _));
    }

    private static void SendAndWaitForCompletion(HttpRequest request)
    {
        var host = new SceneObject("host").Add<Host>();
        Coroutine task = host.StartCoroutine(host.Wait(request));
        // Each pass advances the engine by one millisecond, and the sleep gives the server and the
        // network time to work between frames.
        while (!task.IsDone)
        {
            MainLoop.RunFrame(0.001);
            Thread.Sleep(1);
        }
        Assert.True(request.IsDone);
    }

    private async Task Serve()
    {
        while (_server.IsListening)
        {
            HttpListenerContext context = await _server.GetContextAsync();
            string path = context.Request.Url!.AbsolutePath;
            // Drops the request without closing its response, so the client can only end by its
            // own timeout.
            if (path == "/never")
                continue;
            string text = path switch
            {
                "/text" or "/whole" => Content,
                "/echo" => new StreamReader(context.Request.InputStream).ReadToEnd(),
                _ => "",
            };
            // Empty text stands for an unknown path, so an empty body sent to /echo gets 404 as
            // well.
            context.Response.StatusCode = text == "" ? 404 : 200;
            if (path == "/text" && context.Request.Headers["Range"] is { } range)
            {
                // Expects an open range: "bytes=4-" gives 4, the header "bytes 4-9/10" and the
                // text "456789".
                int from = int.Parse(range["bytes=".Length..].TrimEnd('-'));
                context.Response.StatusCode = 206;
                context.Response.Headers["Content-Range"] = $"bytes {from}-{Content.Length - 1}/{Content.Length}";
                text = text[from..];
            }
            context.Response.ContentType = "text/plain";
            context.Response.Close(Encoding.UTF8.GetBytes(text), willBlock: true);
        }
    }

    private sealed class Host : Component
    {
        public IEnumerator<Wait> Wait(HttpRequest call)
        {
            // The method's own name hides the type Wait in this class, hence the qualified name.
            yield return Engine.Wait.For(call);
        }
    }
}
