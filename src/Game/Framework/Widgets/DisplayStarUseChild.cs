namespace Nimbrel.UI;

/// <summary>
/// A row of stars that counts further than it is long: when all are lit in one colour, the next star lights the first one in the next.
/// </summary>
public sealed class DisplayStarUseChild : Component
{
    /// <summary>What is not lit shows the colour before; otherwise it is hidden.</summary>
    public bool m_displayPreviousLevel = true;

    /// <summary>The empty star, then one picture for each colour.</summary>
    public required List<Sprite> m_spriteLevels;

    public required List<Image> m_listStarImage;

    public int NumberStarCurrent { get; private set; }

    public void SetStar(int numberStar)
    {
        NumberStarCurrent = numberStar;
        var n = m_listStarImage.Count;
        var level = numberStar > 0 ? (numberStar - 1) / n : 0;
        var lit = numberStar - level * n;
        for (var i = 0; i < n; i++)
        {
            var isLit = i < lit;
            m_listStarImage[i].Object.Active = isLit || m_displayPreviousLevel;
            m_listStarImage[i].Sprite = m_spriteLevels[isLit ? level + 1 : level];
        }
    }
}
