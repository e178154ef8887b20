using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public sealed class ScaledCopyTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("amberlea");

    public void Dispose() => _folder.Delete(recursive: true);

    [Theory]
    [InlineData(FilterMode.Point, "0 0 100 100")]
    [InlineData(FilterMode.Bilinear, "0 25 75 100")]
    public void A_copy_is_scaled_and_takes_nothing_of_its_neighbours_on_the_page(FilterMode mode, string reds)
    {
        var page = new PicturePage(Path.Combine(_folder.FullName, "page"), Width: 4, Height: 1, Levels: 1);
        byte[] greys = [255, 0, 100, 255];
        PicturePageFile.Write(page.File, lines: "", [[.. greys.SelectMany(grey => new[] { grey, grey, grey, grey })]]);
        var picture = PictureIndex.Missing with { Page = page, X = 1, Width = 2, Height = 1 };
        var copy = picture.CopyAndScale(width: 4, height: 1, Path.Combine(_folder.FullName, "copy"), mode);
        Assert.Equal(reds, string.Join(' ', PicturePageFile.Read(copy.Page)[0].Chunk(4).Select(pixel => pixel[0])));

        Assert.Equal(8, PicturePageFile.Read(copy.Scale(width: 2, height: 1, mode).Page)[0].Length);
        Assert.Throws<ArgumentException>(() => picture.Scale(width: 2, height: 1, mode));
    }
}
